global using Engine;
global using Engine.Ui;
global using Vornhald.Framework;
global using Vornhald.Game;
global using Vornhald.UI;
global using static Vornhald.Framework.Words;
