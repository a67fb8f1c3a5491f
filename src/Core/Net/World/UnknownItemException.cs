namespace ZyrMobile.Net;

/// <summary>The server knows an item that the game files lack, so that what follows in the packet can't be read.</summary>
public sealed class UnknownItemException(uint id)
    : FormatException($"The game files are older than the server (item {id} is unknown): update the game files");
