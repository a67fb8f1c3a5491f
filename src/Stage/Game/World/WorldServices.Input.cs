using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

// What the player asks for by keys, buttons and taps, and who does it.
public sealed partial class WorldServices
{
    readonly Dictionary<KeyAction, Action> keys = [];
    readonly Dictionary<uint, Action> actions = [];

    /// <summary>The player tapped the ground, and not somebody.</summary>
    public event Action? GroundTapped;

    /// <summary>The player turns to somebody else, or sets out: what was said to him so far has ended.</summary>
    public event Action? TalkLeft;

    /// <summary>A request has left.</summary>
    public event Action<ushort>? RequestSent;

    /// <summary>Does what an action of its page does; set by the page's feature.</summary>
    public Action<uint>? ActionPage { get; set; }

    /// <summary>The alchemy window is open; set by its feature.</summary>
    public Func<bool>? AlchemyOpen { get; set; }

    /// <summary>Asks whether the player's avatar shall be his stall, and gives the answer; false without such an avatar. Set by the feature of the pages, as is <see cref="UseAvatarStall"/>.</summary>
    public Func<Action<bool>, bool>? AskAvatarStall { get; set; }

    /// <summary>Gives the item that the stall looks like.</summary>
    public Func<uint>? UseAvatarStall { get; set; }

    /// <summary>A switch between fighting and not fighting players runs; set by the feature of the pages.</summary>
    public Func<bool>? ModeChanging { get; set; }

    /// <summary>While the player rides, his mount walks in his place: its feature rewrites what leaves.</summary>
    public Func<Packet, Packet>? WrapMove { get; set; }

    /// <summary>The next tap chooses a point of the ground, or a spot for a fortress's structure: true when it was for that. Set by the items that ask for it.</summary>
    public Func<Vector3?, bool>? PlacementTap { get; set; }
    public Func<Ray, bool>? StructureTap { get; set; }

    /// <summary>Set by the feature of the friends.</summary>
    public Func<string, bool>? IsFriend { get; set; }

    /// <summary>The party's member at a place of the small board; set by its feature.</summary>
    public Func<int, PartyMember?>? QuickMember { get; set; }

    /// <summary>Lets a game master go on typing in his console; false while that is closed. Set by its feature.</summary>
    public Func<bool>? FocusConsole { get; set; }

    /// <summary>Everything about the large maps, once its feature has read it.</summary>
    public WorldMapData? Maps { get; set; }

    /// <summary>Does something when the player presses the key that he has bound to it.</summary>
    public IDisposable OnKey(KeyAction key, Action pressed) => Register(keys, key, pressed);

    /// <returns>False when nobody does it.</returns>
    public bool Press(KeyAction key) => Run(keys, key);

    /// <summary>Does one of the actions of pages and quick places, by its number in the game's table.</summary>
    public IDisposable OnAction(uint id, Action perform) => Register(actions, id, perform);

    /// <returns>False when nobody does it.</returns>
    public bool Perform(uint id) => Run(actions, id);

    public void RaiseGroundTapped() => Raise(GroundTapped);
    public void RaiseTalkLeft() => Raise(TalkLeft);
    public void RaiseRequestSent(ushort opcode) => Raise(RequestSent, opcode);

    static Registration Register<T>(Dictionary<T, Action> all, T what, Action run) where T : notnull
    {
        all.Add(what, run);
        return new(() => all.Remove(what));
    }

    static bool Run<T>(Dictionary<T, Action> all, T what) where T : notnull
    {
        if (!all.TryGetValue(what, out var run))
            return false;
        run();
        return true;
    }

    sealed class Registration(Action end) : IDisposable
    {
        public void Dispose() => end();
    }
}
