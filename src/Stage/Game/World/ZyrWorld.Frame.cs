using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// What happens in each frame, and in which order.
public sealed partial class ZyrWorld
{
    /// <summary>Whoever is farther away, in units, is no target any more.</summary>
    const float TargetReach = 400;

    /// <summary>Id of the button that opens the system menu.</summary>
    const string SystemMenu = "#126";

    void UpdateFrame()
    {
        RefreshNameColors();
        SweepOldPvpCape();
        TakePackets();
        if (hasLeft)
            return;
        TickFeatures();
        if (hasLeft)
            return;
        services.MainPopup?.Tick();
        UpdateLoadingScreen();
        Hover.Tick();
        cursor?.Tick();
        UpdateBarItems();
        PruneDelays();
        FlushSets();
        UpdateStick();
        UpdateAutoPath();
        UpdatePostponedTap();
        UpdatePendingClick();
        using (ZyrFrameProbe.Section(ZyrFrameProbe.Part.Stream))
            StreamRegions();
        using (ZyrFrameProbe.Section(ZyrFrameProbe.Part.Models))
            AttachPendingModels();
        UpdateKeys();
        DropLostTarget();
        using (ZyrFrameProbe.Section(ZyrFrameProbe.Part.Hud))
        {
            hud?.Combat?.SetHideObject(ZyrCharacterSightFeature.HideObjectOn);
            hud?.Tick();
            SkillSlots?.Tick();
            underBar?.Tick();
            services.Buffs?.Tick();
            miniInfo?.Tick(Clock.Delta);
            UpdateInfo();
            UpdateMinimap();
        }
        packetLog.Flush();
    }

    void UpdateBarItems()
    {
        if (!barItemsChanged || services.Inventory is not { } bag)
            return;
        barItemsChanged = false;
        sets.Validate(bag.Get, bag.BagEnd);
        RefreshSets();
    }

    void DropLostTarget()
    {
        if (services.Target is not { } target)
            return;
        if (target.Gone || target != player && player.Lives() && Vector3.DistanceSquared(target.Position, player.Position) > TargetReach * TargetReach
            || target != player && ZyrCharacterSightFeature.SightNow(target) == CharacterSight.Unseen)
            SetTarget(null);
    }

    // Boxes and windows had the key before.
    void UpdateEscape()
    {
        if (services.ScriptMode || SoftKeyboardLift.AnyBoxTyping || OpenWindows.EscapeEndedTyping || !ZyrNumPad.TakeBack())
            return;
        // Without a system menu, this is the way out.
        if (!EscEndWalk() && !services.OpenMenu(SystemMenu))
            Leave(null);
    }
}
