namespace ZyrMobile.Net;

// Colours of a talk's lines, 0xAARRGGBB.
public static partial class NpcTalk
{
    /// <summary>What is said, a line to choose, one that can't be used, and a note.</summary>
    public const uint SpeechColor = 0xFFFFFFFF, OptionColor = 0xFFEFDAA4, DisabledColor = 0xFFFF4A4A, NoteColor = 0xFFD6FF7E;

    /// <summary>Some services need a guild of a higher level.</summary>
    public static uint ColorOf(byte option, TalkContext? context)
    {
        var level = option switch { GuildSoldierOption => GuildProtocol.SoldierLevel, GuildStorage => GuildProtocol.StorageLevel, _ => 0 };
        return (context?.GuildLevel ?? 0) < level ? DisabledColor : OptionColor;
    }
}
