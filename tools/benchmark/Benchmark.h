#pragma once

class Client;

// Each prints one figure a line.

/// From the program's start to the login screen, and from the login button to the main scene.
void measureWayIn(Client& client, double programStart);
/// Screens over the main scene. False when they leave something behind.
bool measureScreens();
/// The fullest moment of a fight, and many fights. False when they leave something behind.
bool measureBattles();
/// A long list and many rich messages.
void measureLists();
/// What comes from the game server.
void measureMessages();
/// Sprites, labels and figures by the thousand.
void measureDrawing();
