using System.Text;

namespace ZyrMobile.Net;

/// <summary>What notices are worded with: the game's texts and names, and who the player is.</summary>
public sealed class NoticeTexts
{
    public const byte NoTeam = 255;

    public Func<string, string?>? Text { get; set; }

    /// <summary>Give the keys of names by the ids of objects and of fortresses.</summary>
    public Func<uint, string?>? ObjectNameKey { get; set; }
    public Func<uint, string?>? FortressNameKey { get; set; }

    public string? MyName { get; set; }

    /// <summary>In the war for the flag.</summary>
    public byte MyTeam { get; set; } = NoTeam;

    /// <summary>Empty for a key without a text.</summary>
    public string T(string? key) => string.IsNullOrEmpty(key) ? "" : Text?.Invoke(key) ?? "";

    public string Fill(string key, params object?[] arguments) => AlchemyProtocol.Format(T(key), arguments);

    public string ObjectName(uint id) => T(ObjectNameKey?.Invoke(id));
    public string FortressName(uint id) => T(FortressNameKey?.Invoke(id));
}

/// <summary>Texts from the server that have to fit into one line.</summary>
public static class NoticeText
{
    public static string WithoutBreaks(string? text)
    {
        var kept = new StringBuilder(text?.Length ?? 0);
        foreach (var c in text ?? "")
            // What is taken out can join the halves of another break, behind which a player could write a line in a friend's name.
            if (c == 'n' && kept.Length > 0 && kept[^1] == '\\')
                kept.Length--;
            // The chat takes its underlining marks out later, which would join the halves as well.
            else if (c is not ('\n' or ChatAdvanced.UrlMark))
                kept.Append(c);
        return kept.ToString();
    }
}
