/*
 * Drives the combat panel, its weapon sets and the skill bar that stands in without it, with
 * scripted mouse input or direct calls on a HudStage. The panel reports through the callbacks in
 * its On record, and the tests write these down as text, so both the order and the absence of a
 * call are checked. Input reaches the controls only when a frame runs, which is why each press,
 * move or wheel notch is followed by one. Places are named from Skill1 and Item0 but reported from
 * zero, while drop keys add 100 for items and 200 for weapon sets.
 */
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.Game.Options;

namespace ZyrMobile.Tests.Stage.Hud;

[Collection("engine")]
public sealed class CombatPanelTests
{
    static readonly SkillInfo skill = new() { Id = 7, ReuseDelayMs = 60_000, IconPath = @"item\vale\sword.ddj" };

    [Fact]
    public void PlacesAreUsedSwappedAndCleared()
    {
        using var stage = new HudStage();
        var panel = stage.Hud.Combat!;
        List<string> heard = [];
        panel.On = panel.On with
        {
            UseAction = index => heard.Add($"action {index}"),
            SwapSkills = (from, to) => heard.Add($"swap {from} {to}"),
            ClearSkill = index => heard.Add($"clear {index}"),
            UseItem = index => heard.Add($"item {index}"),
            SwapItems = (from, to) => heard.Add($"swap item {from} {to}"),
            ClearItem = index => heard.Add($"clear item {index}"),
        };
        // The skill takes place 0. ShowAction offers an action for that place too, yet ActionOn(0)
        // stays 0: a skill goes before an action, and only place 1 holds action 3.
        panel.SetSkills([skill], used => heard.Add($"skill {used.Id}"));
        panel.ShowAction(0, 3, Texture.White, 0);
        panel.ShowAction(1, 3, Texture.White, 0.5f);
        panel.ShowItem(2, Texture.White, 5, new());
        stage.Frames();
        Assert.Equal((0u, 3u), (panel.ActionOn(0), panel.ActionOn(1)));

        // Drags with a single point are taps. Skill 3 is empty and reports nothing, and a skill
        // let go 15 pixels from its own middle stays where it is. Let go over another kind of
        // place, a skill or item is cleared, not swapped. The callbacks only write down, so
        // nothing really moves and Item2 can be used, swapped and cleared in turn.
        stage.Drag(Skill(1));
        stage.Drag(Skill(2));
        stage.Drag(Skill(3));
        panel.PressSkill(0);
        stage.Drag(Skill(1), Skill(8));
        stage.Drag(Skill(1), Skill(1) + new Vector2(15, 0));
        stage.Drag(Skill(2), Item(1));
        stage.Drag(Item(2));
        stage.Drag(Item(2), Item(3));
        stage.Drag(Item(2), Skill(1));
        Assert.Equal("skill 7, action 1, skill 7, swap 0 7, clear 1, item 2, swap item 2 3, clear item 2", string.Join(", ", heard));

        // Whoever turns the page with a skill in his hand doesn't change what lies on the other one.
        panel.On = panel.On with { NextPage = () => panel.SetSkills([new() { Id = 8, IconPath = @"item\vale\shield.ddj" }], static _ => { }) };
        var (script, at) = (stage.Host.Window.Script, Skill(3));
        script.MouseButton(Skill(1), true);
        stage.Frames();
        script.MoveMouse(at);
        script.Wheel(at, 1);
        stage.Frames();
        script.MouseButton(at, false);
        stage.Frames();
        // Still the eight entries from above: the drop on Skill3 after the page turn added neither
        // a swap nor a clear.
        Assert.Equal(8, heard.Count);

        Vector2 Skill(int number) => Center(panel, $"Skill{number}");
        Vector2 Item(int number) => Center(panel, $"Item{number}");
    }

    [Fact]
    public void OnlyWhatFitsIsDropped()
    {
        using var stage = new HudStage();
        var panel = stage.Hud.Combat!;
        List<string> heard = [];
        panel.On = panel.On with
        {
            ItemDropped = (place, slot) => Take($"item {place} {slot}"),
            SkillDropped = (place, kind, data) => Take($"skill {place} {kind} {data}"),
            WeaponDropped = (set, second, kind, data) => Take($"set {set} {second} {kind} {data}"),
        };
        // Traced by key: 101 is item place 1, and inventory position 5 is heard as slot 18, 13
        // higher; 243 would give 256 and is refused. Kind 71 isn't taken there. Skill places end
        // at 7 and item places at 103. Key 202 is set 2, main hand, and 210 is set 0, second hand.
        bool[] taken = [panel.Drop(101, 70, 5), panel.Drop(101, 70, 243), panel.Drop(101, 71, 5), panel.Drop(7, 73, 9), panel.Drop(8, 73, 9),
            panel.Drop(202, 70, 1), panel.Drop(210, 70, 1), panel.Drop(104, 70, 1), panel.Drop(-1, 70, 1)];
        Assert.Equal([true, false, false, true, false, true, true, false, false], taken);
        Assert.Equal(["item 1 18", "skill 7 73 9", "set 2 False 70 1", "set 0 True 70 1"], heard);
        Assert.Equal((0, 103, -1), (panel.KeyAt(Center(panel, "Skill1")), panel.KeyAt(Center(panel, "Item3")), panel.KeyAt(default)));

        // The callback agrees to whatever it hears, so a false in the results comes from the panel
        // itself, before anyone is asked.
        bool Take(string what)
        {
            heard.Add(what);
            return true;
        }
    }

    [Fact]
    public void WhatCoolsDownIsShaded()
    {
        using var stage = new HudStage();
        var panel = stage.Hud.Combat!;
        panel.SetSkills([skill], static _ => { });
        Assert.True(panel.IsReady(skill));
        // With 30 of 60 left of the shared delay, the shade covers half the place and the skill
        // isn't ready, though it was never used itself.
        panel.On = panel.On with { SharedDelay = static _ => (30, 60) };
        panel.Tick();
        Assert.Equal((false, 0.5f), (panel.IsReady(skill), Shade("Skill1").AnchorMax.Y));
        panel.StartCooldown(skill);
        panel.Tick();
        // The skill's own fresh 60 seconds now outweigh the shared half. The lower bound of 0.95
        // allows for 3 seconds to pass.
        Assert.InRange(Shade("Skill1").AnchorMax.Y, 0.95f, 1);
        // A press that comes too early shows it.
        stage.Host.Window.Script.MouseButton(Center(panel, "Skill1"), true);
        stage.Frames();
        Assert.Equal(PressFlash.RefusedColor, panel.Root.Owner.Find("Skill1")!.Find("PressFlash")!.Get<SpritePicture>()!.Color);

        UiRect Shade(string name) => (UiRect)panel.Root.Owner.Find(name)!.Find("Slot")!.Find("CoolTime")!.Find("CoolShade")!.Transform;
    }

    [Fact]
    public void WithoutThePanelSkillsStandInARow()
    {
        using var stage = new HudStage();
        List<uint> used = [];
        var bar = ZyrSkillBar.Build(stage.Canvas, [skill], null!, tapped => used.Add(tapped.Id))!;
        stage.Frames();
        stage.Tap((UiRect)bar.Root.Owner.Children[0].Transform);
        Assert.Equal([7u], used);
        Assert.True(bar.IsReady(skill));
        bar.StartCooldown(skill);
        bar.Tick();
        Assert.False(bar.IsReady(skill));
        // The 60,000 ms of the skill are written as seconds, and just after the start the number
        // is still the full 60.
        Assert.Equal("60", bar.Root.Owner.GetBelow<PcText>()!.Text);
    }

    [Fact]
    public void TheWheelTurnsThePageUnlessItIsKeptForTheView()
    {
        using var stage = new HudStage();
        var turned = 0;
        stage.Hud.Combat!.On = CombatActions.None with { NextPage = () => turned++ };
        Turn(OptionSet.WheelMovesView);
        Assert.Equal(0, turned);
        // The next notch of the same move doesn't take the page back.
        Turn(OptionSet.WheelTurnsPages);
        Turn(OptionSet.WheelTurnsPages);
        Assert.Equal(1, turned);

        // Sets the mode before the notch, as the panel takes it from the shared options, and runs
        // a frame so that the notch arrives.
        void Turn(byte mode)
        {
            ZyrOptions.Current.WheelMode = mode;
            stage.Host.Window.Script.Wheel(Center(stage.Hud.Combat, "Skill1"), 1);
            stage.Frames();
        }
    }

    [Fact]
    public void WeaponSetsTellWhatADropWouldDo()
    {
        using var stage = new HudStage();
        var bar = stage.Hud.Combat!.WeaponSets!;
        List<string> heard = [];
        // DropFor captures this variable, so Hover can change the bar's answer without setting the
        // callback again.
        var drop = SetDrop.None;
        bar.Tapped = set => heard.Add($"takes {set}");
        bar.DraggedOff = (set, second) => heard.Add($"clears {set} {second}");
        bar.DropFor = (_, _, _) => drop;
        bar.IconsOf = static _ => (Texture.White, null);
        // Set 0 has both hands filled, set 1 only the second, and set 2 is empty but selected.
        bar.Show(0, Texture.White, Texture.White);
        bar.Show(1, null, Texture.White);
        bar.SetSelected(2);
        stage.Frames();

        Vector2 first = Center("Set1"), second = Center("Set2"), away = new(300, 400);
        // The tap takes set 0. Its badge stands for the second hand: let go on its own set it does
        // nothing, let go outside it clears that hand. Dragging the set itself clears the main
        // hand, or the second where only that is filled, as in set 1. The empty Set3 reports
        // nothing.
        stage.Drag(first);
        stage.Drag(Badge(), first);
        stage.Drag(Badge(), away);
        stage.Drag(first, away);
        stage.Drag(second, away);
        stage.Drag(Center("Set3"), away);
        Assert.Equal("takes 0, clears 0 True, clears 0 False, clears 1 True", string.Join(", ", heard));

        // The parts of a tuple are worked out from left to right, so Hover has changed the
        // pictures before Lit reads them. Hover returns true for the refused answers and false for
        // the accepted ones.
        Assert.Equal((false, true), (Hover(SetDrop.Main), Lit("Set1", "Selected")));
        Assert.Equal((true, true, true), (Hover(SetDrop.SecondRefused), Lit("Set1", "Refuse"), Lit("Set3", "Selected")));
        Assert.Equal((true, 200, true), (Hover(SetDrop.MainRefused), bar.KeyAt(first), Lit("Boxes", "Weapon", "Refuse")));
        // The box beside the set is for the other hand, though another set lies there.
        var beside = Center("Boxes", "Second");
        Assert.Equal((false, 210), (Hover(SetDrop.Second), bar.KeyAt(beside)));
        bar.HoverEnd();
        // While hovering, the box gave key 210, the second hand of set 0. Afterwards the same
        // point belongs to the set beneath it again, 201.
        Assert.Equal((201, false, false), (bar.KeyAt(beside), Lit("Set1", "Selected"), Lit("Set1", "Refuse")));

        bool Hover(SetDrop what)
        {
            drop = what;
            return bar.Hover(first, 70, 1);
        }

        Vector2 Badge() => Center("Set1", "Badge") + new Vector2(8, 8);
        bool Lit(params string[] way) => Part(way).Get<SpritePicture>()!.IsEnabled;
        Vector2 Center(params string[] way) => ((UiRect)Part(way).Transform).ScreenArea.Center;
        // Walks down by child names from the bar's root; a wrong name ends in a null reference and
        // fails the test.
        SceneObject Part(string[] way) => way.Aggregate(bar.Root.Owner, static (part, name) => part.Find(name)!);
    }

    [Theory]
    [InlineData(1024, 600)]
    [InlineData(1280, 720)]
    [InlineData(2560, 1440)]
    [InlineData(3440, 1440)]
    public void NothingOverlapsOrLeavesTheScreen(int width, int height)
    {
        using var stage = new HudStage(width, height);
        stage.Hud.UseCombatPanel(ZyrUnderBar.Build((UiRect)stage.Hud.Root.Transform, static _ => null, ZyrHud.Scale));
        stage.Frames(2);
        var screen = new Area(0, 0, width, height);
        List<(string Name, Area At)> controls = [.. stage.Hud.Combat!.Root.Owner.Children.Where(static child => child.Get<Button>() != null || child.Find("Slot") != null)
            .Concat(stage.Hud.Combat.WeaponSets!.Root.Owner.Children.Where(static child => child.Get<Button>() != null).Select(static set => set.Find("Frame")!))
            .Append(stage.Hud.Joystick!.Base.Owner).Concat(stage.Hud.Root.Children.Where(static child => child.IsActive && child.Name is "Bag" or "Menu"))
            .Where(static child => child.IsActive).Select(static child => (child.Name, Shown((UiRect)child.Transform)))];
        // The checks below would pass on an empty list, so the count makes sure that the filters
        // above found the controls. It has to change when the panel gains or loses one.
        Assert.Equal(24, controls.Count);
        // A control lies wholly on the screen when cutting it to the screen leaves it unchanged.
        Assert.All(controls, control => Assert.Equal(control.At, control.At.Overlap(screen)));
        // Takes each pair once. Two controls collide only if they share more than one pixel both
        // ways, so touching edges pass.
        for (var i = 0; i < controls.Count; i++)
            for (var j = 0; j < i; j++)
                Assert.False(controls[i].At.Overlap(controls[j].At) is { Width: > 1, Height: > 1 }, $"{controls[i]} and {controls[j]}");

        // Round buttons may have more room than their picture.
        static Area Shown(UiRect rect) => rect.Owner.Find("Bg") is { } ground ? ((UiRect)ground.Transform).ScreenArea : rect.ScreenArea;
    }

    static Vector2 Center(CombatPanel panel, string name) => ((UiRect)panel.Root.Owner.Find(name)!.Transform).ScreenArea.Center;
}
