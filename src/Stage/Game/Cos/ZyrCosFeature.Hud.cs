using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// What shows of the pets while no window is open: portraits, orders, and a panel of the one that fights.
public sealed partial class ZyrCosFeature
{
    /// <summary>Desktop pixels of a timer's window, which opens beside the map, with the gap before it.</summary>
    const int BesideTimers = 125;

    // Desktop pixels.
    const int Gap = 4, OverIcons = 2;

    UiRect? panel;
    WindowContext? context;
    ZyrCosStatusIcons? icons;
    ZyrCosCommandBar? commands;
    ZyrPetMiniInfo? miniInfo;
    Func<uint, int>? secondsOf;
    (int Changes, uint Ridden, bool InArena)? drawn;
    CosInfo? fighter;

    /// <summary>Knows how long their skills last.</summary>
    public Func<uint, PetSkillTimes?> SkillTimesOf { get; init; } = static _ => null;

    void AttachHud()
    {
        if (World.Windows() is not { } windows)
            return;
        // Everything else lies over it.
        panel = ZyrUi.Fill(ZyrUi.Rect(windows.Root, "Pets"));
        panel.Owner.Index = 0;
        context = new() { Root = panel, Layouts = windows.Layouts, Text = windows.Text, Scale = windows.Scale, Data = windows.Data, Send = windows.Send };
        (icons, commands) = (new(context, OnStatusTapped, uid => Roster.Select(uid), Offer), new(context, OnCommand));
        secondsOf = skill => fighter == null ? 0 : SkillTimesOf(fighter.UniqueId)?.SecondsOf(skill, Clock.Real) ?? 0;
        var watch = PcResizeWatch.On(context.Root);
        Listen(() => watch.Resized += Redraw, () => watch.Resized -= Redraw);
    }

    void DetachHud()
    {
        panel?.Owner.Destroy();
        (panel, icons, commands, miniInfo, drawn, fighter) = (null, null, null, null, null, null);
    }

    void Redraw() => drawn = null;

    void TickHud()
    {
        if (icons == null)
            return;
        if (drawn != (Roster.Changes, RidingUid, World.OnArenaMap))
        {
            drawn = (Roster.Changes, RidingUid, World.OnArenaMap);
            ShowHud();
        }
        commands!.Tick(Clock.UnscaledDelta);
        miniInfo?.Tick(Clock.UnscaledTime, World.Buffs, secondsOf!);
    }

    // The portraits stand left of the buttons at the top, or else below them, with the orders under them.
    void ShowHud()
    {
        var scale = World.HudScale;
        var (right, top) = World.TopRowLeft > 0
            ? (Math.Max(World.TopRowLeft + Gap * scale, ZyrMinimap.LeftUnits + BesideTimers * TimerWindow.Scale), World.TopRowTop)
            : (ZyrMinimap.LeftUnits + Gap * scale, (World.TopRowBottom + Gap) * scale);
        var bottom = icons!.Refresh(Roster, IsAway, right, top);
        if (Selected is { } pet && bottom > 0 && !IsAway(pet))
            commands!.Show(pet, Riding, right, bottom - OverIcons * scale);
        else
            commands!.Hide();
        fighter = World.OnArenaMap ? null : Roster.All.LastOrDefault(static pet => pet.Kind == CosKind.AttackPet);
        if (fighter != null)
            miniInfo ??= new(context!);
        miniInfo?.Show(fighter);
        if (Window?.Shown is { } shown && IsAway(shown))
            Window.Close();
    }

    /// <summary>Pets stay out of an arena.</summary>
    bool IsAway(CosInfo pet) => EventPetRule.Hidden(World.OnArenaMap, pet.Kind);

    /// <summary>A portrait let go over a stable's store offers the pet for sale.</summary>
    void Offer(uint uid, Vector2 screen) => World.NpcWindow?.Store?.DropCos(uid, screen);

    /// <summary>The first tap selects a pet, the next one opens its window.</summary>
    void OnStatusTapped(uint uid)
    {
        if (Roster.SelectedUid == uid)
            Window?.Toggle();
        else
            Roster.Select(uid);
    }
}
