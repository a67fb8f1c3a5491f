using System.Diagnostics.CodeAnalysis;
using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// The one object through which features, windows and models reach the world. What the world answers is required: a hook that
/// it forgets doesn't compile. It bears the name of the member that asks it, with Source or Sink, which mean the same. Whatever
/// is not there gives a neutral answer, so nobody tests for it. Main thread only.
/// </summary>
public sealed partial class WorldServices
{
    /// <summary>For tests, and for features that have left their world: no hook is set.</summary>
    [SetsRequiredMembers]
    public WorldServices()
    {
    }

    /// <summary>The world's own.</summary>
    public WorldServices(GameData data, MyCharacter me, WorldModels models) => (Data, Me, Models) = (data, me, models);

    public GameData? Data { get; set; }

    /// <summary>My character: a new object after each teleport.</summary>
    public MyCharacter? Me { get; set; }

    /// <summary>My entity: the same object for the whole stay.</summary>
    public ZyrEntity? Player { get; set; }

    /// <summary>Bag, party, guild and all else that the player has or belongs to.</summary>
    public WorldModels Models { get => field ??= new(new(), static () => Clock.Real); set; }
    public Inventory? Inventory { get; set; }

    /// <summary>The fortress whose world the player is in, 0 for none.</summary>
    public uint FortressHere => Me is { } me ? Models.FortressWorlds.FortressOf(me.WorldId) : 0;

    /// <summary>The war for that fortress is running.</summary>
    public bool FortressWarHere => Models.Fortresses.IsWarRunning(FortressHere);
    public ZyrBuffs? Buffs { get; set; }
    public required ServerClientConfig? ServerConfig { get; set; }
    public required ClientSettings? ClientSettings { get; set; }

    /// <summary>The parsed window layouts.</summary>
    public InterfaceRegistry? Ui { get; set; }

    /// <summary>Parent of all world windows; without it, build none.</summary>
    public UiRect? HudRoot { get; set; }

    /// <summary>Units in a desktop pixel.</summary>
    public required float HudScale { get; set; } = 1;

    /// <summary>What a feature's windows are made of; null without an interface.</summary>
    /// <param name="text">For other texts than <see cref="Text"/> has.</param>
    public WindowContext? Windows(Func<string, string?>? text = null) => HudRoot == null || Ui == null ? null : new()
    {
        Root = HudRoot, Layouts = Ui, Text = text ?? (key => Text(key, "")), Scale = HudScale, Data = Data, Send = TrySend, Tell = Warn,
    };

    public ZyrMainPopup? MainPopup { get; set; }
    public ZyrNpcWindow? NpcWindow { get; set; }
    public NpcService NpcService => field ??= new(this);
    public ZyrStallWindow? StallWindow { get; set; }
    public ZyrAlarmGuides? AlarmGuides { get; set; }

    /// <summary>Set by the feature of the character's pages.</summary>
    public SkillTree? SkillTree { get; set; }

    /// <summary>How long the player's items and skills can't be used again, on <see cref="Engine.Clock.Real"/>.</summary>
    public ItemReuseDelays ReuseDelays { get; } = new();
    public SkillCoolTimes CoolTimes => ReuseDelays.Skills;

    /// <summary>A scripted scene runs; set by its feature, as is <see cref="StreamFocus"/>.</summary>
    public bool ScriptMode { get; set; }

    /// <summary>The sleep screen hides the world and takes all keys; set by its feature.</summary>
    public bool ScreenAsleep { get; set; }

    /// <summary>Regions load around this point instead of me.</summary>
    public Vector3? StreamFocus { get; set; }

    /// <summary>The player is on the map of an arena, where pets stay out of sight; set by its feature.</summary>
    public bool OnArenaMap { get; set; }

    /// <summary>The player hid the interface.</summary>
    public bool InterfaceHidden { get; set; }

    /// <summary>Where the running teleport goes.</summary>
    public ushort TeleportRegion { get; set; }

    // My casts, counted by the combat feature.
    public int MyCastsBegun { get; set; }
    public int MyCastsEnded { get; set; }
    public int MyCastRefusals { get; set; }
    public ushort MyCastRefusedError { get; set; }

    /// <summary>On <see cref="Clock.Real"/>.</summary>
    public double MyCastRefusedAt { get; set; } = double.NegativeInfinity;

    /// <summary>What pets may pick up; null is everything.</summary>
    public BrenxPetFilter? PetFilter { get; set; }

    /// <summary>Highest item degree for <see cref="PetFilter"/>.</summary>
    public int PetFilterMaxDegree { get; set; } = 16;

    // Questions that others answer. Whoever sets one clears it when he goes, if it is still his.

    /// <summary>True when the invitation has been answered without the player.</summary>
    public Func<ServerQuestion, bool>? PartyInvitationAnswer { get; set; }

    /// <summary>Gets the pet, its experience, the source and the pet's level.</summary>
    public Action<uint, long, uint, byte>? PetExpGained { get; set; }

    /// <summary>Asked before each move in a storage.</summary>
    public required Func<bool>? StorageMovesRefused { get; set; }
    public Func<string, string?>? QuestTextSource { get; set; }

    /// <summary>What of the place and the server changes messages.</summary>
    public required Func<MessageState>? MessageStateSource { get; set; }
}
