using KestravaSecurityApi;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// What the player does to others and to things: taps, keys, buttons and macros all end here. The rules are asked first, then the server.
/// </summary>
public sealed partial class PlayerActions
{
    // Buttons of the menu bar that keys and actions press, too.
    public const string AlchemyMenu = "#114", AutoPotionMenu = "#123", PartyMatchingMenu = "#93";

    /// <summary>So many seconds after it, an attack that a macro asked for is no longer awaited.</summary>
    const double MacroAttackPatience = 20;

    readonly GameData data;
    readonly WorldServices services;
    readonly WorldLine line;
    readonly WorldPeople people;
    readonly PvpSides sides;
    readonly Targeting targeting;
    readonly PlayerWalk walk;
    readonly Myself my;
    readonly WorldModels models;

    /// <summary>An open window holds the player's actions back.</summary>
    readonly Func<bool> isHeld;
    readonly List<GroundItem> groundItems = [];
    double macroAttackAt = double.NegativeInfinity, refusedAt = double.NegativeInfinity;

    public PlayerActions(GameData data, WorldServices services, WorldLine line, WorldPeople people, PvpSides sides, Targeting targeting,
        PlayerWalk walk, Myself my, WorldModels models, Func<bool> isHeld)
    {
        (this.data, this.services, this.line, this.people, this.sides) = (data, services, line, people, sides);
        (this.targeting, this.walk, this.my, this.models, this.isHeld) = (targeting, walk, my, models, isHeld);
        targeting.Asked += () => isFromSwitch = false;
        line.On(CombatProtocol.ActionAnswer, OnAnswer);
    }

    /// <summary>Asks what the player must answer first.</summary>
    public ZyrMessageBox? Questions { get; set; }

    /// <summary>Where skills cool down.</summary>
    public ISkillSlots? Slots { get; set; }

    /// <summary>No action runs, and none that a macro asked for is awaited.</summary>
    public bool IsIdle => my.ActionState == 0 && Clock.Real - macroAttackAt >= MacroAttackPatience;

    /// <summary>Neither another action nor an open window is in the way.</summary>
    public bool IsFree => !my.Busy && !isHeld();

    // What the server refused.
    public double SinceRefused => Clock.Real - refusedAt;
    public int Refusals { get; private set; }
    public ushort RefusedError { get; private set; }

    /// <summary>An action of the pages, keys and quick places. What the page doesn't do itself comes back to <see cref="PerformExternal"/>.</summary>
    public void PerformAction(uint id)
    {
        if (services.ActionPage is { } page)
            page(id);
        else
            PerformExternal(id);
    }

    /// <summary>Actions that the page leaves to the world; false for those that nobody knows.</summary>
    public bool PerformExternal(uint id)
    {
        switch (id)
        {
            case ActionProtocol.SitStand:
                if (ActionProtocol.SitStandRequest(ZyrCombatFeature.InAttackState(my.UniqueId), models.Stall.IsOf(my.UniqueId)) is { } request)
                {
                    // A run that goes on by itself would have him up again at once.
                    walk.UnlockStick();
                    line.Send(request);
                }
                return true;
            case ActionProtocol.AutoAttack:
                AttackTarget();
                return true;
            case ActionProtocol.AutoSelect:
                if (!BrenxSwitches.AutoSelectDisabled(services.ClientSettings))
                    SelectNearest();
                return true;
            case ActionProtocol.AutoPickup:
                PickUpNearest();
                return true;
            case ActionProtocol.Charm:
                CharmPet();
                return true;
            case ActionProtocol.Alchemy:
                return services.OpenMenu(AlchemyMenu);
            case ActionProtocol.AutoPotion:
                return services.OpenMenu(AutoPotionMenu);
            case ActionProtocol.PartyMatching:
                return services.OpenMenu(PartyMatchingMenu);
            case ActionProtocol.Academy:
                ZyrGameGuideFeature.AcademyWindowShown();
                return services.MainPopup?.OpenPage(MainPopupPages.Academy) == true;
            default:
                return services.Perform(id);
        }
    }

    /// <summary>Sends what walking has to wait for.</summary>
    bool Send(Packet request)
    {
        if (!line.TrySend(request))
            return false;
        walk.ActionSent();
        return true;
    }

    /// <summary>Has the selected pet show an emotion.</summary>
    void CharmPet()
    {
        if (models.Pets.Selected is not { } pet)
            return;
        var entity = people.Find(pet.UniqueId);
        if (ActionProtocol.CharmRequest(pet.UniqueId, pet.Kind, entity != null, entity != null && (entity.MotionStates & MotionBits.Emotion) != 0) is { } request)
            line.Send(request);
    }

    void OnAnswer(Packet packet)
    {
        macroAttackAt = double.NegativeInfinity;
        var result = CombatProtocol.ReadActionResponse(packet, out var state, out var error);
        my.ActionState = state;
        if (result != CombatProtocol.ActionRefused)
            return;
        services.ServerMessage(ServerMessages.Action, error);
        (refusedAt, RefusedError) = (Clock.Real, error);
        Refusals++;
    }

    public void PickUp(uint item, PickupVerdict verdict)
    {
        if (my.Figure is not { Gone: false, Dead: false })
            return;
        if (verdict == PickupVerdict.NotMine)
            services.ServerMessage(ServerMessages.Item, ActionProtocol.ItemOfOtherOne);
        else if (verdict == PickupVerdict.Pick && IsFree)
        {
            walk.LeaveTap();
            line.Send(CombatProtocol.Pickup(item));
        }
    }

    void PickUpNearest()
    {
        if (my.Figure is not { Gone: false } me)
            return;
        groundItems.Clear();
        for (var i = 0; i < people.All.Count; i++)
            if (people.All[i] is { Gone: false, Kind: SpawnKind.Item } item && item.Owner.Get<ZyrDropItem>() is not { HiddenByDropper: true })
                groundItems.Add(new(item.UniqueId, item.Position.X, item.Position.Y, item.Position.Z, item.OwnerJid));
        var at = me.Position;
        var nearest = ActionProtocol.NearestItem(groundItems, at.X, at.Y, at.Z);
        if (nearest < 0)
            return;
        var (uid, owner) = (groundItems[nearest].Uid, groundItems[nearest].OwnerJid);
        PickUp(uid, ActionProtocol.Pickup(owner, my.Character.AccountJid, services.InParty, services.IsPartyMemberJid, me.Picking));
    }
}
