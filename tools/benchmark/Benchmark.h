#pragma once

class Client;
namespace server {
class GameServer;
}

// Each prints one figure a line.

/// From the program's start to the login screen, and from the login button to the main scene.
void measureWayIn(Client& client, double programStart);
/// Screens over the main scene. False when they leave something behind.
bool measureScreens();
/// The fullest moment of a fight, and many fights. False when they leave something behind.
bool measureBattles();
/// The way onto the world map, and the map where most stands. False when it leaves something behind.
bool measureWorldMap(server::GameServer& server);
/// A long list and many rich messages.
void measureLists();
/// Many players who walk about in a scene.
void measureCrowd();
/// What comes from the game server.
void measureMessages();
/// Sprites, labels and figures by the thousand.
void measureDrawing();
