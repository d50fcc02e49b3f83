global using Vornhald.Framework;
global using Engine;
global using Engine.Testing;
global using Engine.Ui;
global using Vornhald.UI;
global using Vornhald.Game;
