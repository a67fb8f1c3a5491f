using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// What the player does besides fighting, and what holds it back.
public sealed partial class ZyrWorld
{
    // Buttons of the menu bar that keys and actions press, too.
    const string AlchemyMenu = "#114", AutoPotionMenu = "#123", PartyMatchingMenu = "#93";

    /// <summary>So many seconds after it, an attack that a macro asked for is no longer awaited.</summary>
    const double MacroAttackPatience = 20;

    double macroAttackAt = double.NegativeInfinity;

    /// <summary>My action can't give way to another one.</summary>
    bool ActionBusy => actionState > Cancellable;
    bool MoveGateOpen => moveGate.Open(MyStates);
    bool IsMyPet(ZyrEntity entity) => pets?.IsMine(entity.UniqueId) == true;
    bool Riding => player is { Gone: false, RidingOn.Gone: false };

    /// <summary>An open window holds my actions back.</summary>
    /// <param name="opening">For opening a window, which a hidden interface refuses, too.</param>
    bool ActionRefused(bool opening = false) =>
        opening && KeptByF12
        || npcLock.Held
        || exchangeWindow is { IsOpen: true }
        || stallWindow is { IsOpen: true }
        || Feature<ZyrAlchemyFeature>() is { WindowOpen: true }
        || Feature<ZyrGachaFeature>() is { WindowExists: true }
        || Feature<ZyrStallNetworkFeature>() is { WindowOpen: true }
        || Feature<ZyrConsignmentFeature>() is { WindowVisible: true }
        || ZyrDelayInfoFeature.Current is { HoldsActions: true };

    /// <summary>I may walk before the server answers.</summary>
    bool QuickWalkAllowed() =>
        ZyrOptions.Get(OptionSet.GameIndex.QuickWalk) && player is { Gone: false, Dead: false, CastHold: false }
        && QuickWalk.StateAllows(services.Buffs?.StatesOf(me.UniqueId) ?? 0);

    bool MacroSelect(uint uid)
    {
        if (Find(uid) is not { } entity)
            return false;
        if (entity != target && pendingSelect != uid)
            Select(entity, "a macro");
        return true;
    }

    bool MacroAttack(uint uid)
    {
        if (target is not { Gone: false, Kind: SpawnKind.Monster, IsAttackable: true } prey || prey.UniqueId != uid
            || player is not { Gone: false, Dead: false } || ActionBusy || ActionRefused() || !SendAttack(prey))
            return false;
        macroAttackAt = Clock.Real;
        return true;
    }

    /// <summary>No action runs, and none that a macro asked for is awaited.</summary>
    bool MacroActionIdle() => actionState == 0 && Clock.Real - macroAttackAt >= MacroAttackPatience;

    bool MacroWalk(Vector3 scene)
    {
        if (player is not { Gone: false, Dead: false })
            return false;
        DropTap();
        if (!MoveGateOpen)
            return false;
        MoveTo(scene);
        return true;
    }

    int MacroRegionOf(Vector3 scene, out Vector3 local) => PlaceOf(scene, out local);

    /// <summary>Asks the server to revive me in town.</summary>
    void ReturnToTown() => Send(CombatProtocol.ReturnToTown());

    /// <summary>Mounts or dismounts.</summary>
    void RideButton()
    {
        if (pets != null && player is { Gone: false, Dead: false } && !pets.RideButton())
            Notice(services.Text("UIIT_MSG_COSPETERR_CANT_USEITEM", "There is no pet to use the item on."));
    }

    /// <summary>Has the selected pet show an emotion.</summary>
    void CharmPet()
    {
        if (pets?.Selected is not { } pet)
            return;
        var entity = Find(pet.UniqueId);
        if (ActionProtocol.CharmRequest(pet.UniqueId, pet.Kind, entity != null, entity != null && (entity.MotionStates & MotionBits.Emotion) != 0) is { } request)
            Send(request);
    }

    /// <summary>An action of the pages, keys and quick places. What the pages don't do themselves comes back to the world.</summary>
    void PerformAction(uint id)
    {
        if (pages != null)
            pages.PerformAction(id);
        else
            OnExternalAction(id);
    }

    /// <summary>Actions that the pages leave to the world.</summary>
    bool OnExternalAction(uint id)
    {
        switch (id)
        {
            case ActionProtocol.SitStand:
                if (ActionProtocol.SitStandRequest(ZyrCombatFeature.InAttackState(me.UniqueId), selling) is { } request)
                    Send(request);
                return true;
            case ActionProtocol.AutoAttack:
                AttackTarget();
                return true;
            case ActionProtocol.AutoSelect:
                if (!BrenxSwitches.AutoSelectDisabled(ClientSettings))
                    AutoSelectNearby();
                return true;
            case ActionProtocol.Exchange:
                TradeWithTarget();
                return true;
            case ActionProtocol.Party:
                InviteTarget();
                return true;
            case ActionProtocol.AutoPickup:
                PickupNearest();
                return true;
            case ActionProtocol.Stall:
                OpenMyStall();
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
            case ActionProtocol.FreePvp:
                pages?.ToggleFreePvp(fortressWarHere: false);
                return true;
            case ActionProtocol.Charm:
                CharmPet();
                return true;
            default:
                return false;
        }
    }
}
