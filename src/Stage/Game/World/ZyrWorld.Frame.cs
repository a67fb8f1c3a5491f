namespace ZyrMobile.Stage.Game;

// What happens in each frame, and in which order.
public sealed partial class ZyrWorld
{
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
            hud?.Combat?.SetMacro(bot is { ButtonsShown: true }, bot is { BotOn: true });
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
}
