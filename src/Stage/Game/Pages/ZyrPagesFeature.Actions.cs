using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Actions on the page and on bars.
public sealed partial class ZyrPagesFeature
{
    readonly ActionIconState icons = new();
    readonly FortressReturnClock fortressClock = new();

    /// <summary>Pictures or cool-downs of actions changed.</summary>
    public event Action? ActionIconsChanged;

    /// <summary>Actions that the pages leave to the world; false for those that it doesn't know.</summary>
    public Func<uint, bool>? ExternalAction { get; set; }

    /// <summary>Does what an action of the page does; the world gets what the pages leave to it.</summary>
    public void PerformAction(uint id) => actions?.Perform(id);

    /// <summary>Null for an action that has no picture.</summary>
    public Texture? ActionIcon(uint id) => context.Actions.Get(id) is { } action ? ZyrUiTextures.Get(icons.Icon(action)) : null;

    /// <summary>Part of its cool-down that is left.</summary>
    public float ActionSweep(uint id) => id == ActionProtocol.FortressReturn ? fortressClock.Sweep : 0;

    void HandleActions()
    {
        Observe(ItemReuseDelays.WarpState, packet =>
        {
            if (!ActionProtocol.ReadFortressReuse(packet, out var seconds))
                return;
            fortressClock.Set(seconds, Clock.Real);
            ShowActions();
        });
        Observe(ActionProtocol.DropReleased, packet =>
        {
            if (packet.RemainingRead() >= sizeof(uint) && World.Find(packet.ReadUInt32()) is { Kind: SpawnKind.Item } drop)
                drop.OwnerJid = 0;
        });
        Listen(() => ZyrEntity.MotionStateChanged += OnPose, () => ZyrEntity.MotionStateChanged -= OnPose);
        Listen(() => World.Teleported += ShowPoses, () => World.Teleported -= ShowPoses);
        ShowPoses();
        Listen(() => ZyrOptions.Changed += OnOptions, () => ZyrOptions.Changed -= OnOptions);
    }

    ActionPage MakeActions(WindowContext windows) => new(context, windows, icons)
    {
        ExternalAction = id => ExternalAction?.Invoke(id) == true,
        Refused = () => World.IsHeld(Holds.Actions),
        FortressClock = fortressClock,
        MyFortress = () => Fortresses.FortressOfGuild(World.Models.Guild.Name),
        MarkByte = () => MyMarkByte,
        KeyAt = static at => ZyrOptions.Current.Keys[at],
    };

    void TickActions()
    {
        if (fortressClock.Tick(Clock.Real))
            ShowActions();
    }

    void OnPose(ZyrEntity entity, byte pose)
    {
        if (entity == World.Player)
            ShowPose(pose);
    }

    /// <summary>Nobody tells the pose in which he arrives, or that he no longer sits when he dies.</summary>
    void ShowPoses()
    {
        if (World.Player is not { } player)
            return;
        if (player.Sitting != icons.IsSitting)
            ShowPose(player.Sitting ? MotionRules.MotionSit : MotionRules.MotionStand);
        ShowPose(player.Walking ? MotionRules.MotionWalk : MotionRules.MotionRun);
    }

    /// <param name="pose">What the player does, or whether the window of the teams is open.</param>
    void ShowPose(byte pose)
    {
        if (icons.Apply(pose))
            ShowActions();
    }

    void OnOptions()
    {
        icons.KeyNamesApplied();
        ShowActions();
    }

    void ShowActions()
    {
        actions?.RefreshIcons();
        Handlers.Run(ActionIconsChanged, "after the look of actions changed");
    }
}
