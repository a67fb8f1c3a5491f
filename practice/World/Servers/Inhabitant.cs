using ZyrMobile.Net;
using ZyrMobile.Practice.Land;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice.Servers;

/// <summary>Whoever or whatever stands in the world.</summary>
public abstract class Inhabitant(uint id, uint body)
{
    /// <summary>Its number among all that are in the world.</summary>
    public uint Id => id;

    /// <summary>Its row in the game files.</summary>
    public uint Body { get; internal set; } = body;

    /// <summary>Where it is, and where it goes; it begins on the village's square.</summary>
    public Walk Walk { get; init; } = new(Vale.Square.X, Vale.Square.Y);
    public bool Sits { get; set; }

    /// <summary>So much farther from its middle one stands than before a man, not to stand in it.</summary>
    public virtual float HalfWidth => Body == Names.Objects.BoarKing ? 16 : 0;
}

/// <summary>A villager, a beast or a horse.</summary>
public class Creature(uint id, uint body) : Inhabitant(id, body)
{
    public const byte Store = 1, Talks = 2, Storage = 3, Summons = 39, Repairs = 4, Silent = 5, Unlearns = 10, Stable = 11, Caravans = 12, Market = 35;

    /// <summary>It shows the way out of a dungeon.</summary>
    public const byte ShowsOut = 41;

    /// <summary>It gives what cards have won at a machine.</summary>
    public const byte ChangesCards = 18;

    /// <summary>It speaks for the league of hunters.</summary>
    public const byte Hunters = 22;

    /// <summary>It keeps the books of guilds.</summary>
    public const byte Guilds = GuildKeeperProtocol.NpcActionStorage;

    /// <summary>What it offers to whoever selects it.</summary>
    public byte[] Offers { get; init; } = [Silent];
    public uint Health { get; set; } = 900;
    public bool IsDead => Health == 0;

    /// <summary>Nobody gets to select it.</summary>
    public bool IsElusive { get; init; }

    /// <summary>Who may strike it although it is no beast.</summary>
    internal Func<PracticeCharacter, bool>? IsFoe { get; init; }

    /// <summary>The least and the most that it takes.</summary>
    public virtual (int Least, int Most) Blow => Bestiary.Of(Body).Blow;

    /// <summary>Whom it fights.</summary>
    internal PracticeCharacter? Foe { get; set; }
    internal DateTime NextBlow { get; set; }
    /// <summary>It was thrown to the ground, and lies there until then.</summary>
    internal DateTime LiesUntil { get; set; }

    /// <summary>Only beasts have one: 0 for ordinary ones, 3 for a king.</summary>
    public byte? Rarity { get; init; }
}

/// <summary>A way to another place.</summary>
public sealed class Gate(uint id, uint body) : Inhabitant(id, body)
{
    public const byte Remembers = 7, Leads = 8;
}

/// <summary>A door into the deep, which somebody's key has opened for him and his party, or one that always stands there.</summary>
/// <param name="owner">Null for one that everybody may take.</param>
/// <param name="party">0 for somebody alone.</param>
public sealed class DeepDoor(uint id, PracticeCharacter? owner, uint party = 0, bool leadsOut = false) : Inhabitant(id, leadsOut ? Names.Objects.WayOut : Names.Objects.DeepDoor)
{
    /// <summary>It tells where it leads.</summary>
    public const byte Tells = 28;

    public PracticeCharacter? Owner => owner;
    public bool LeadsOut => leadsOut;
    public uint Party => party;
}

/// <summary>Closes a part of the land until an event opens it.</summary>
public sealed class ZoneGate(uint id, uint body, EventZone zone) : Inhabitant(id, body)
{
    public EventZone Zone => zone;
    public bool IsOpen { get; internal set; }
}

/// <summary>Something that lies on the ground for whoever takes it.</summary>
public sealed class Drop(uint id, Goods goods) : Inhabitant(id, goods.Item)
{
    public Goods Goods => goods;

    /// <summary>Who let it fall, 0 for nobody.</summary>
    public uint Dropper { get; init; }

    /// <summary>Somebody who goes on living has put it down.</summary>
    public bool FromHand { get; init; }
}

/// <summary>What somebody's skill leaves on the ground for beasts: a fire, or a sack that only he sees.</summary>
public sealed class Trap(uint id, PracticeCharacter owner, uint skill) : Inhabitant(id, SkillObject)
{
    const uint SkillObject = 0xFFFFFFFF;

    public PracticeCharacter Owner => owner;

    public uint Skill => skill;

    /// <summary>When it has burnt down, or nothing smells any more.</summary>
    public DateTime Ends { get; init; }
}
