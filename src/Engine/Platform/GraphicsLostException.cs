namespace ZyrMobile.Engine.Platform;

/// <summary>The graphics driver was reset, for instance after a fault or an update: the program has to start again.</summary>
public sealed class GraphicsLostException() : Exception("The graphics driver was reset; please start the program again");
