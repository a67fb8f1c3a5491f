namespace ZyrMobile.Net;

/// <summary>Where a text goes.</summary>
[Flags]
public enum MessageDisplay { None, SystemLine = 1, Warning = 2 }

/// <summary>The texts of the server's result codes.</summary>
public static class ServerMessages
{
    /// <param name="text">Gives the texts of keys.</param>
    public static string? Message(int type, ushort code, Func<string, string?>? text, MessageState state) => null;
    public static MessageDisplay Display(int type, ushort code, MessageState state) => MessageDisplay.None;

    /// <summary>The type of the system line that shows such a text.</summary>
    public static byte LineType(int type) => 0;
}
