global using System.Numerics;
global using ZyrMobile.Engine;
global using ZyrMobile.Engine.Interface;
global using ZyrMobile.Stage.Game;
global using ZyrMobile.Stage.World;
