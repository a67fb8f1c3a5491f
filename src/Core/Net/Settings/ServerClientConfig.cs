using System.Globalization;
using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>
/// The server's switches and limits for the client, from a packet of its own or from the client settings.
/// Colours are 0xAARRGGBB.
/// </summary>
public sealed class ServerClientConfig
{
    public const ushort Opcode = 0x1234;
    public const int MaxText = 256;

    const int OldBytes = 48, MoreBytes = 4, MaxTextBytes = 3500, MaxFeePercent = 100;

    public bool EnableLoadScreenByRegion { get; set; }
    public bool EnableIgnoreCriticalColor { get; set; }
    public bool Enable3Jobs { get; set; }
    public bool EnableMacroIcon { get; set; }
    public bool EnableFullJobSuit { get; set; }
    public bool EnableMaxLevelBuff { get; set; }
    public bool EnableDamageStyle { get; set; }
    public bool EnableAccountBoundTag { get; set; }
    public bool EnableCharacterBoundTag { get; set; }
    public bool EnableCharacterInfoStyle { get; set; }
    /// <summary>0 when the server sets none.</summary>
    public int ServerMaxLevel { get; set; }
    public int PetFilterMaxDegree { get; set; }
    public uint MonsterIgnoreColor { get; set; }
    public uint MonsterCriticalColor { get; set; }
    public uint PlayerCriticalColor { get; set; }
    public bool EnableMirelStall { get; set; }
    public bool EnableLoginStyle { get; set; }
    public bool EnableDynamicItemDesc { get; set; }
    public bool EnableChatTimestamp { get; set; }
    public bool EnableMacroAutoPotion { get; set; }
    public bool EnableMacroAutoSkills { get; set; }
    public bool EnableMacroAutoHunt { get; set; }
    public bool EnableMacroAutoAlchemy { get; set; }
    public bool EnableMacroPetFilter { get; set; }
    public bool EnableEquipRecommendation { get; set; }
    public bool EnableChatJobTab { get; set; }
    public bool NoAcademyTab { get; set; }
    public bool UseIzyrAutoPotion { get; set; }
    public bool EnableWindowsChatNotifications { get; set; }
    public bool EnableInspectCharItems { get; set; }
    public bool EnableFellowPetSystem { get; set; }
    public bool EnableOldMainPopup { get; set; }
    public bool EnableMacroAutoScroll { get; set; }
    public bool EnableMacroAutoParty { get; set; }
    public bool EnableStallNetwork { get; set; }
    /// <summary>-1 when the server sent none.</summary>
    public int StallNetworkFeePercent { get; set; } = -1;
    public string ServerName { get; set; } = "";
    public string RequiredAlchemyBuffs { get; set; } = "";
    public byte AutoUpFlags { get; set; }
    public int ChMasteryTotal { get; set; }
    public int EuMasteryTotal { get; set; }

    public bool AutoUpStats => (AutoUpFlags & 1) != 0;
    public bool AutoUpMasterySkill => (AutoUpFlags & 2) != 0;

    public bool AnyMacro =>
        EnableMacroAutoPotion || EnableMacroAutoSkills || EnableMacroAutoHunt || EnableMacroAutoParty || EnableMacroAutoScroll;

    /// <summary>Null for another packet or one that is too short.</summary>
    public static ServerClientConfig? Read(Packet? packet)
    {
        if (packet is not { Opcode: Opcode } || packet.RemainingRead() < OldBytes)
            return null;
        var config = new ServerClientConfig();
        if (config.ReadSwitches(packet))
            config.ReadFee(packet);
        config.ReadTail(packet);
        return config;
    }

    public ServerClientConfig Clone() => (ServerClientConfig)MemberwiseClone();

    public override string ToString() => string.Create(CultureInfo.InvariantCulture,
        $"macro icon {EnableMacroIcon}, potion {EnableMacroAutoPotion}, skills {EnableMacroAutoSkills}, hunt {EnableMacroAutoHunt}, alchemy {EnableMacroAutoAlchemy}, pet filter {EnableMacroPetFilter} (max degree {PetFilterMaxDegree}), IZYR potion {UseIzyrAutoPotion}, old main popup {EnableOldMainPopup}, stall network {EnableStallNetwork} (fee {(StallNetworkFeePercent < 0 ? "not sent" : $"{StallNetworkFeePercent}%")}), max level {ServerMaxLevel} (masteries CH {ChMasteryTotal} / EU {EuMasteryTotal}), auto-up flags {AutoUpFlags}, job chat {EnableChatJobTab}, no academy {NoAcademyTab}, server \"{ServerName}\"");

    internal static string Cut(string text) => text.Length > MaxText ? text[..MaxText] : text;

    /// <summary>True for the longer layout, whose four further bytes are all switches.</summary>
    bool ReadSwitches(Packet packet)
    {
        var at = packet.ReadUInt8Array(OldBytes);
        var more = new byte[MoreBytes];
        var extended = false;
        if (packet.RemainingRead() >= MoreBytes)
        {
            var next = packet.ReadUInt8Array(MoreBytes);
            extended = Array.TrueForAll(next, flag => flag <= 1);
            if (extended)
                more = next;
            else
                packet.SeekRead(-MoreBytes, SeekOrigin.Current);
        }

        bool On(int index) => at[index] != 0;

        EnableLoadScreenByRegion = On(0);
        EnableIgnoreCriticalColor = On(1);
        Enable3Jobs = On(extended ? 2 : 3);
        EnableMacroIcon = On(extended ? 3 : 5);
        EnableFullJobSuit = On(extended ? 4 : 6);
        EnableMaxLevelBuff = On(extended ? 5 : 7);
        EnableDamageStyle = On(extended ? 6 : 8);
        EnableAccountBoundTag = On(extended ? 7 : 9);
        EnableCharacterBoundTag = On(extended ? 8 : 10);
        EnableCharacterInfoStyle = On(extended ? 9 : 11);
        AutoUpFlags = extended ? at[10] : (byte)0;
        ServerMaxLevel = BitConverter.ToInt32(at, 12);
        PetFilterMaxDegree = BitConverter.ToInt32(at, 16);
        MonsterIgnoreColor = BitConverter.ToUInt32(at, 20);
        MonsterCriticalColor = BitConverter.ToUInt32(at, 24);
        PlayerCriticalColor = BitConverter.ToUInt32(at, 28);
        EnableMirelStall = On(32);
        EnableLoginStyle = On(33);
        EnableDynamicItemDesc = On(34);
        EnableChatTimestamp = On(35);
        EnableMacroAutoPotion = On(36);
        EnableMacroAutoSkills = On(37);
        EnableMacroAutoHunt = On(38);
        EnableMacroAutoAlchemy = On(39);
        EnableMacroPetFilter = On(40);
        EnableEquipRecommendation = On(41);
        EnableChatJobTab = On(42);
        NoAcademyTab = On(43);
        UseIzyrAutoPotion = On(44);
        EnableWindowsChatNotifications = On(45);
        EnableInspectCharItems = On(46);
        EnableFellowPetSystem = On(47);
        EnableOldMainPopup = more[0] != 0;
        EnableMacroAutoScroll = more[1] != 0;
        EnableMacroAutoParty = more[2] != 0;
        EnableStallNetwork = more[3] != 0;
        return extended;
    }

    void ReadFee(Packet packet)
    {
        if (packet.RemainingRead() < sizeof(uint))
            return;
        var fee = packet.ReadUInt32();
        if (fee <= MaxFeePercent)
            StallNetworkFeePercent = (int)fee;
        else
            packet.SeekRead(-sizeof(uint), SeekOrigin.Current);
    }

    void ReadTail(Packet packet)
    {
        var named = packet.TryReadText(MaxTextBytes, out var name, lines: true);
        var listed = packet.TryReadText(MaxTextBytes, out var buffs, lines: true);
        ServerName = Cut(name);
        RequiredAlchemyBuffs = Cut(buffs);
        if (!named || !listed || packet.RemainingRead() < 2 * sizeof(int))
            return;
        ChMasteryTotal = packet.ReadInt32();
        EuMasteryTotal = packet.ReadInt32();
    }
}
