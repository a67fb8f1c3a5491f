using System.Globalization;
using System.Reflection;

namespace ZyrMobile.Practice.Servers;

/// <summary>
/// The side roads of the practice servers, off to begin with. Each property is a switch by its name:
/// "ImageCode,LoginRefusal=5,Drop=0x7001".
/// </summary>
public sealed class ServerSwitches
{
    // At the gateway.
    public byte VersionRefusal { get; set; }
    public byte LoginRefusal { get; set; }
    public bool Blocked { get; set; }
    public bool OfflineStall { get; set; }
    public bool ImageCode { get; set; }
    public bool JpegImageCode { get; set; }
    public bool Passcode { get; set; }
    public bool NewPasscode { get; set; }
    public bool Identifies { get; set; }

    /// <summary>The server tells what it has in the older, shorter way, too.</summary>
    public bool OldWays { get; set; }

    /// <summary>The game files know three regions.</summary>
    public bool Regions { get; set; }

    // In the lobby. Merged gives names that have to be changed, Pushes sends notices beside the list.
    public byte AgentRefusal { get; set; }
    public ushort LobbyRefusal { get; set; }

    /// <summary>The code with which the list of characters is refused.</summary>
    public ushort ListRefusal { get; set; }
    public ushort EntryRefusal { get; set; }

    /// <summary>New accounts are empty, unless another switch speaks of those who live there.</summary>
    public bool NoCharacters { get; set; }
    public bool ManyCharacters { get; set; }
    public bool Merged { get; set; }
    public bool Pushes { get; set; }

    // In the world: how many visitors stand around the square, whether all walk without a rest, and how the neighbour behaves.
    public ushort Crowd { get; set; }
    public bool AllMove { get; set; }

    public bool NeighbourRefuses { get; set; }
    public bool NeighbourAway { get; set; }

    /// <summary>In the next exchange she changes her offer after the player has confirmed his.</summary>
    public bool NeighbourTricks { get; set; }

    /// <summary>Everybody has return scrolls of both kinds, and a cape for his avatar.</summary>
    public bool Scrolls { get; set; }

    /// <summary>Everybody has a lantern, a ticket and a hamper that work for a time.</summary>
    public bool Passes { get; set; }

    /// <summary>Nothing more fits into anybody's bag.</summary>
    public bool FullBags { get; set; }

    /// <summary>How high all masteries of somebody may be together; 0 for as high as he likes.</summary>
    public ushort MasteryLimit { get; set; }

    /// <summary>Points may be spent by themselves.</summary>
    public bool AutoUp { get; set; }

    /// <summary>Everybody also has a bow and a staff.</summary>
    public bool Weapons { get; set; }

    /// <summary>Everybody is old and rich enough to found an academy.</summary>
    public bool Veterans { get; set; }

    /// <summary>Nobody has read anything in the guide yet.</summary>
    public bool Beginners { get; set; }

    /// <summary>Everybody comes with a hawk, and can lay fires and traps, keep company with others, and be as tall as a bear.</summary>
    public bool Hawk { get; set; }

    /// <summary>Everybody is angry enough to rage, and how long that lasts.</summary>
    public bool Rage { get; set; }
    public byte RageSeconds { get; set; } = 60;

    /// <summary>Everybody has weapons to work on, and all that alchemy needs.</summary>
    public bool Alchemy { get; set; }

    /// <summary>Everybody has sold more in the market than fits on a page, and has a ticket for more room there and some tokens.</summary>
    public bool Seller { get; set; }

    /// <summary>Everybody has a whistle for packhorses.</summary>
    public bool Whistles { get; set; }

    /// <summary>Everybody can call a horse, a tame wolf and a piglet that gathers.</summary>
    public bool Pets { get; set; }

    /// <summary>Everybody has cards for the juggler's machine, and keepsakes for the collection book.</summary>
    public bool Keepsakes { get; set; }

    /// <summary>How long whoever wants to leave has to wait, and why he may not.</summary>
    public byte LeaveSeconds { get; set; } = 5;
    public ushort LeaveRefusal { get; set; }

    /// <summary>It always rains (2) or snows (3).</summary>
    public byte Weather { get; set; }

    /// <summary>Seconds between two announcements to everybody; 0 for none.</summary>
    public ushort News { get; set; } = 900;

    /// <summary>Seconds until the next market day; 0 for none.</summary>
    public ushort MarketDay { get; set; } = 1200;

    /// <summary>Wolves that have come to the square, and whether the boar king has.</summary>
    public ushort Wolves { get; set; }
    public bool King { get; set; }

    /// <summary>No gate takes anybody.</summary>
    public bool GatesClosed { get; set; }

    /// <summary>How long whoever has to hurry on an errand has time for it; 0 for as long as usual.</summary>
    public ushort QuestSeconds { get; set; }

    /// <summary>Whoever comes leads a guild that has been there for a while.</summary>
    public bool Guild { get; set; }

    /// <summary>The same with an academy.</summary>
    public bool Academy { get; set; }

    /// <summary>Academies teach within seconds what others learn in weeks.</summary>
    public bool QuickLessons { get; set; }

    /// <summary>Whoever comes with a guild finds that it holds the village's fortress.</summary>
    public bool Fortress { get; set; }

    /// <summary>Seconds from now to the next war for a fortress.</summary>
    public ushort War { get; set; } = 120;

    /// <summary>Whoever comes with a guild finds it at war for the village's fortress. It is won when the gate falls.</summary>
    public bool Siege { get; set; }

    /// <summary>The server has extra features, with settings, menu, links and name colours of its own.</summary>
    public bool Pack { get; set; }

    /// <summary>The server wants some windows in an older look.</summary>
    public bool OldWindows { get; set; }

    /// <summary>Whoever plays is a game master.</summary>
    public bool GameMaster { get; set; }

    /// <summary>Players may let a program hunt for them, and everybody has set his up.</summary>
    public bool Bot { get; set; }

    /// <summary>Whoever plays gets a refusal for whatever he asks, or no answer at all.</summary>
    public bool RefusesAll { get; set; }
    public bool AnswersNothing { get; set; }

    /// <summary>Milliseconds that every answer is on its way, and up to how many more. Nothing overtakes what was sent before.</summary>
    public ushort Delay { get; set; }
    public ushort Jitter { get; set; }

    /// <summary>The same of every request. With it, the jitter holds for both ways.</summary>
    public ushort RequestDelay { get; set; }

    /// <summary>After so many seconds of silence the gateway hangs up; 0 for never.</summary>
    public ushort GatewaySeconds { get; set; }

    /// <summary>One entry into the world in so many takes longer than players wait; 0 for none.</summary>
    public byte SlowEntries { get; set; }

    /// <summary>Chance follows it: the same number, the same run.</summary>
    public uint Seed { get; set; } = 1;

    /// <summary>Lines have no cipher, but frames are numbered and summed.</summary>
    public bool NoCipher { get; set; }

    /// <summary>In the world every answer comes twice, as no sound server does it: whatever two things swapped places swap them back.</summary>
    public bool Twice { get; set; }

    /// <summary>Everybody's bag holds two of ten kinds that differ, and what he means lies behind the other.</summary>
    public bool Pairs { get; set; }

    /// <summary>Whoever comes has played with an older client before: quick places know things by their places in the bag, and he drinks from there.</summary>
    public bool Belts { get; set; }

    /// <summary>Others come, go and act all the time, whatever a player has open; his pets, too.</summary>
    public bool Bustle { get; set; }

    /// <summary>As among real players, all at once: people old enough to fight each other, pairs, belts, bustle, and a slow line. Switches behind it change parts of it.</summary>
    public bool Rough
    {
        get;
        set
        {
            field = Guild = Pets = Veterans = Pairs = Belts = Bustle = value;
            (Delay, RequestDelay, Jitter, GatewaySeconds, SlowEntries) = value ? ((ushort)150, (ushort)150, (ushort)80, (ushort)60, (byte)10) : default;
        }
    }

    // Troubles, each with the opcode of the request at which it strikes.
    public ushort Silence { get; set; }
    public ushort Drop { get; set; }
    public ushort Kick { get; set; }
    public ushort Damage { get; set; }
    public ushort Oversize { get; set; }
    public ushort Flood { get; set; }

    public void Set(string switches)
    {
        foreach (var part in switches.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
        {
            var (name, value) = part.Split('=', 2) is [var key, var given] ? (key, given) : (part, "true");
            var property = GetType().GetProperty(name, BindingFlags.Instance | BindingFlags.Public | BindingFlags.IgnoreCase)
                ?? throw new ArgumentException($"The servers have no switch \"{name}\"; there are: {string.Join(", ", GetType().GetProperties().Select(static one => one.Name))}");
            try
            {
                property.SetValue(this, property.PropertyType == typeof(bool)
                    ? bool.Parse(value)
                    : Convert.ChangeType(Number(value), property.PropertyType, CultureInfo.InvariantCulture));
            }
            catch (Exception unfit) when (unfit is FormatException or OverflowException)
            {
                throw new ArgumentException($"The switch {name} can't be {value}", unfit);
            }
        }
    }

    static int Number(string text) => text.StartsWith("0x", StringComparison.OrdinalIgnoreCase)
        ? Convert.ToInt32(text, 16)
        : int.Parse(text, CultureInfo.InvariantCulture);
}
