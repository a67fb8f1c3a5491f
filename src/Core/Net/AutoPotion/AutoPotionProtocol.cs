using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>The server keeps the settings of the auto potion beside the quick places.</summary>
public static class AutoPotionProtocol
{
    /// <summary>What is saved, as the request for quick places names it.</summary>
    public const byte KindAutoPotion = 2;
    public const int CharacterBlockSize = 7;

    public static Packet Save(AutoPotionSettings settings)
    {
        ArgumentNullException.ThrowIfNull(settings);
        var packet = new Packet(HotkeyProtocol.SaveRequest);
        packet.WriteUInt8(KindAutoPotion);
        foreach (var entry in settings.Entries)
            packet.WriteUInt16(AutoPotionSettings.WordOf(entry));
        packet.WriteUInt8(settings.DelayByte);
        return packet;
    }

    /// <summary>Reads the settings in the description of the player's character.</summary>
    public static AutoPotionSettings ReadCharacterBlock(Packet p)
    {
        ArgumentNullException.ThrowIfNull(p);
        if (p.RemainingRead() < CharacterBlockSize)
            throw new EndOfStreamException($"0x{WorldProtocol.CharacterData:X4} auto potion block: {p.RemainingRead()} bytes left");
        return AutoPotionSettings.FromCharacterBlock(p.ReadUInt16(), p.ReadUInt16(), p.ReadUInt16(), p.ReadUInt8());
    }
}
