namespace ZyrMobile.Net;

/// <summary>Texts from the server that have to fit into one line.</summary>
public static class NoticeText
{
    public static string WithoutBreaks(string? text) => text?.Replace("\\n", "").Replace("\n", "") ?? "";
}
