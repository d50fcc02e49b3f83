global using System.Numerics;
global using Ecs;
global using Vornhald.Battle.Combat;
global using Vornhald.Battle.Director;
global using Vornhald.Battle.Enemies;
global using Vornhald.Battle.Events;
global using Vornhald.Battle.PetsProps;
global using Vornhald.Config;
