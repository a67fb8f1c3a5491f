namespace ZyrMobile.Net;

/// <summary>What the player wants to be drunk for him, and how often.</summary>
public sealed class AutoPotionSettings : IEquatable<AutoPotionSettings>
{
    /// <summary>The rows: for health, for mana, and against abnormal states.</summary>
    public const int Hp = 0, Mp = 1, Abnormal = 2, Count = 3;

    /// <summary>Ten keys on each of four belts.</summary>
    public const int MaxSlot = Belts * KeysOfBelt;
    public const int Belts = 4, KeysOfBelt = 10;

    /// <summary>What the player may choose as the time between two drinks.</summary>
    public const int MinDelayMs = 500, MaxDelayMs = 9500, DelayStepMs = 500;

    /// <summary>The time between two drinks when he chose none.</summary>
    public const int DefaultPeriodMs = 500;

    public const ushort DefaultHpWord = 0x3211, DefaultMpWord = 0x3212, DefaultAbnormalWord = 0x0013;
    public const byte DefaultDelayByte = 0x8A;

    // An entry's word: whether it is on, its percent, and the belt and key of its quick place. The delay's byte: whether it is on, and tenths of a second.
    const int EnabledBit = 0x8000, PercentShift = 8, BeltShift = 4, KeyBits = 0xF, SevenBits = 0x7F, DelayBit = 0x80, DelayUnitMs = 100;

    public AutoPotionEntry[] Entries { get; private init; } = new AutoPotionEntry[Count];
    public bool DelayEnabled { get; set; }
    public int DelayMs { get; set; } = MinDelayMs;

    public static AutoPotionSettings Defaults => FromWire(DefaultHpWord, DefaultMpWord, DefaultAbnormalWord, DefaultDelayByte);

    public byte DelayByte => (byte)(Math.Clamp(DelayMs / DelayUnitMs, 0, SevenBits) | (DelayEnabled ? DelayBit : 0));
    public int PeriodMs => DelayEnabled && DelayMs >= 1 ? DelayMs : DefaultPeriodMs;

    public static AutoPotionEntry EntryOf(ushort word)
    {
        var (belt, key) = ((byte)word >> BeltShift, word & KeyBits);
        var slot = (byte)word == 0 ? 0 : Math.Min(MaxSlot, key + (byte)(belt - 1) * KeysOfBelt);
        return new((word & EnabledBit) != 0, (byte)(word >> PercentShift & SevenBits), (byte)slot);
    }

    public static ushort WordOf(AutoPotionEntry entry)
    {
        var place = entry.Slot == 0 ? 0 : (entry.Slot - 1) / KeysOfBelt + 1 << BeltShift | (entry.Slot - 1) % KeysOfBelt + 1;
        return (ushort)((entry.Enabled ? EnabledBit : 0) | (entry.Percent & SevenBits) << PercentShift | (byte)place);
    }

    public static AutoPotionSettings FromWire(ushort hp, ushort mp, ushort abnormal, byte delay) => new()
    {
        Entries = [EntryOf(hp), EntryOf(mp), EntryOf(abnormal)],
        DelayEnabled = (delay & DelayBit) != 0,
        DelayMs = Math.Clamp((delay & SevenBits) * DelayUnitMs, MinDelayMs, MaxDelayMs),
    };

    /// <summary>Settings as the server keeps them, which may never have been saved.</summary>
    public static AutoPotionSettings FromCharacterBlock(ushort hp, ushort mp, ushort abnormal, byte delay) =>
        delay == 0 ? Defaults : FromWire((byte)hp == 0 ? DefaultHpWord : hp, mp, abnormal, delay);

    /// <summary>So much of a maximum is a percentage of it.</summary>
    public static long Threshold(int percent, uint maximum) => (long)((double)maximum * (percent / 100f));

    public AutoPotionSettings Clone() => new() { Entries = [.. Entries], DelayEnabled = DelayEnabled, DelayMs = DelayMs };

    public bool Equals(AutoPotionSettings? other) =>
        other != null && Entries.AsSpan().SequenceEqual(other.Entries) && (DelayEnabled, DelayMs) == (other.DelayEnabled, other.DelayMs);

    public override bool Equals(object? obj) => Equals(obj as AutoPotionSettings);
    public override int GetHashCode() => HashCode.Combine(Entries[Hp], Entries[Mp], Entries[Abnormal], DelayEnabled, DelayMs);
}

/// <param name="Percent">Of the maximum; at or below it something is drunk.</param>
/// <param name="Slot">The quick place to drink from, from 1 on; 0 for none.</param>
public readonly record struct AutoPotionEntry(bool Enabled, byte Percent, byte Slot);
