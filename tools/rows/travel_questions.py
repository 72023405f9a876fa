#!/usr/bin/env python3
"""The travel board's questions: the client's are the server's, without the answers."""

from table import Table

server = Table("idConfig")
client = Table("TravelQuestionConfig")
client.rows.clear()
for row in server.rows.values():
    cells = dict(zip(server.names, row))
    cells["desc"] = cells["desc"].replace("[1]", "%s")
    client.rows[row[0]] = [cells[name] for name in client.names]
client.save()
