namespace ZyrMobile.Data;

/// <summary>The groups of text files that a table may hold.</summary>
[Flags]
public enum TextFiles : byte
{
    None = 0, Names = 1, UiSystem = 2, ZoneNames = 4, Quest = 8, Help = 16, Event = 32, All = 63,
}
