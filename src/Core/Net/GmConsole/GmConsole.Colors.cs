namespace ZyrMobile.Net;

public sealed partial class GmConsole
{
    // 0xAARRGGBB: results and most messages; progress of command files; the echo of what was typed; names that were asked for.
    public const uint SystemChatColor = 0xFFDBC99B, ConsoleMessageColor = 0xFF9AFFD0, EchoColor = 0xFFC8C8C8, ConsoleWhite = 0xFFFFFFFF;
}
