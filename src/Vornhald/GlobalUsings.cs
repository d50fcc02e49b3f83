global using System.Numerics;
global using Ecs;
global using Engine;
