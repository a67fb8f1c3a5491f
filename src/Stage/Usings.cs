global using System.Numerics;
global using ZyrMobile.Data;
global using ZyrMobile.Engine;
global using ZyrMobile.Engine.Interface;
global using ZyrMobile.Net;
