using KestravaSecurityApi;
using ZyrMobile.IO;

namespace ZyrMobile.Net;

/// <summary>Who is in a party that looks for members, which some servers tell before one joins.</summary>
public static class PartyMatchMembersProtocol
{
    public const ushort RequestOpcode = 0x74C8, MembersOpcode = 0xAA6E;

    /// <summary>The server allows to look; a full party's entry stays on the board.</summary>
    public const string SpectateSetting = "PARTY_MATCH_PARTY_MEMBERS_SPECTATE", KeepFormSetting = "PARTY_FORM_DISABLE_REMOVING_FORM_WHEN_PARTY_FULL";

    public const int MaxNameBytes = 64, MaxMembers = Party.MaxMembers;
    public const byte RaceChinese = 0, RaceEuropean = 1;

    /// <returns>Null for a name that can't travel.</returns>
    public static Packet? Request(string? leader)
    {
        var name = ZyrText.CodePage(ZyrText.PlayerTextCodePage).GetBytes(leader ?? "");
        if (name.Length is 0 or > MaxNameBytes)
            return null;
        var packet = new Packet(RequestOpcode);
        packet.WriteUInt16(name.Length);
        packet.WriteUInt8Array(name);
        return packet;
    }

    /// <summary>Fills the list with as many members as are whole.</summary>
    /// <returns>False for an empty packet.</returns>
    public static bool Read(Packet? packet, List<Member> members)
    {
        const int afterName = 10;

        members.Clear();
        if (packet == null || packet.RemainingRead() == 0)
            return false;
        for (var left = Math.Min((int)packet.ReadUInt8(), MaxMembers); left > 0; left--)
        {
            if (!packet.TryReadText(MaxNameBytes, out var name) || packet.RemainingRead() < afterName)
                break;
            members.Add(new(name, packet.ReadUInt8(), packet.ReadUInt8(), packet.ReadUInt32(), packet.ReadUInt32()));
        }
        return true;
    }

    /// <summary>Empty for an unknown mastery.</summary>
    public static string MasteryIcon(uint mastery) => mastery switch
    {
        257 => @"icon\skillmastery\china\mastery_sword.ddj",
        258 => @"icon\skillmastery\china\mastery_spear.ddj",
        259 => @"icon\skillmastery\china\mastery_bow.ddj",
        273 => @"icon\skillmastery\china\mastery_cold.ddj",
        274 => @"icon\skillmastery\china\mastery_lightning.ddj",
        275 => @"icon\skillmastery\china\mastery_fire.ddj",
        276 => @"icon\skillmastery\china\mastery_water.ddj",
        513 => @"icon\skillmastery\europe\eu_warrior.ddj",
        514 => @"icon\skillmastery\europe\eu_wizard.ddj",
        515 => @"icon\skillmastery\europe\eu_rog.ddj",
        516 => @"icon\skillmastery\europe\eu_warlock.ddj",
        517 => @"icon\skillmastery\europe\eu_bard.ddj",
        518 => @"icon\skillmastery\europe\eu_cleric.ddj",
        _ => "",
    };

    /// <summary>The player's own party needs no look.</summary>
    public static bool MayAsk(bool spectateOn, uint entryNumber, uint myEntryNumber, string? leader, bool leaderInMyParty) =>
        spectateOn && entryNumber != 0 && entryNumber != myEntryNumber && !string.IsNullOrEmpty(leader) && !leaderInMyParty;

    /// <param name="Race">See <see cref="RaceChinese"/>.</param>
    public readonly record struct Member(string Name, byte Race, byte Level, uint Mastery1, uint Mastery2);
}
