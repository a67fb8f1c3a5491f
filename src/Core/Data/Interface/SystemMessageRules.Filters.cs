using static ZyrMobile.Net.ClientIdentification;

namespace ZyrMobile.Data;

/// <summary>System messages by their type: their colours, and which of them the player wants to see.</summary>
public static partial class SystemMessageRules
{
    public enum Filter { None, Acquisition, Combat, Status, Party, Game }

    public const int FilterCount = 5;
    public const string BoardTitleKey = "UIIT_PAG_CHATTING_SYS_MSG_FILTER";

    // By type.
    static readonly Filter[] filters =
        [Filter.None, Filter.Acquisition, Filter.Combat, Filter.Status, Filter.Party, Filter.Game, Filter.None, Filter.Game];

    static readonly (string Key, string Text)[] names =
    [
        ("UIIT_STT_CHATTING_GAIN_MSG", "Acquisition"), ("UIIT_STT_CHATTING_BATTLE_MSG", "Combat"), ("UIIT_STT_CHATTING_STATE_MSG", "Status"),
        ("UIIT_STT_CHATTING_PARTY_MSG", "Party"), ("UIIT_STT_CHATTING_GAME_SYS_MSG", "Game"),
    ];

    /// <summary>The filters that let their messages through.</summary>
    public readonly record struct FilterSet(byte Mask)
    {
        /// <summary>All but what happens in fights.</summary>
        public static readonly FilterSet Default = new FilterSet(0b11111).With(Filter.Combat, false);

        public bool Has(Filter filter) => IsFilter(filter) && (Mask & Bit(filter)) != 0;
        public FilterSet With(Filter filter, bool on) => !IsFilter(filter) ? this : new((byte)(on ? Mask | Bit(filter) : Mask & ~Bit(filter)));

        static int Bit(Filter filter) => 1 << (int)filter - 1;
    }

    public static bool IsFilter(Filter filter) => filter is >= Filter.Acquisition and <= Filter.Game;

    public static string? TextKey(Filter filter) => IsFilter(filter) ? names[(int)filter - 1].Key : null;
    public static string? DefaultText(Filter filter) => IsFilter(filter) ? names[(int)filter - 1].Text : null;
    public static string NameOf(Filter filter, Func<string, string?>? texts) =>
        IsFilter(filter) ? Resolve(texts, TextKey(filter)!, DefaultText(filter)!) : Resolve(texts, "UIIT_CTL_SYSTEM", "System");

    public static bool IsKnownType(byte type) => type < filters.Length;
    public static Filter FilterOf(byte type) => IsKnownType(type) ? filters[type] : Filter.None;

    public static bool Shown(byte type, FilterSet wanted) => IsKnownType(type) && (FilterOf(type) == Filter.None || wanted.Has(FilterOf(type)));
}
