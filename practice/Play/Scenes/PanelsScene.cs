/*
 * Fills the HUD's panels with made-up values as if a fight were going on: the player's own panel,
 * buffs, target and messages. Build creates the panels on one canvas and gives them their first
 * state; Step ticks them and changes that state at frames 31 and 61, each just after a picture.
 * The three pictures thus show a monster, a player and an NPC as target, with other changes
 * alongside.
 */
using System.Globalization;
using ZyrMobile.Data;
using ZyrMobile.Formats;
using ZyrMobile.IO;
using ZyrMobile.Net;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Practice.Play.Scenes;

/// <summary>The HUD's panels as in the middle of a fight; what it shows is their scale.</summary>
public sealed class PanelsScene : PlayScene
{
    EngineHost host = null!;
    PlayerMiniInfo me = null!;
    BuffBoard board = null!;
    TargetWindow target = null!;
    SystemMessages messages = null!;

    public override string Name => "panels";
    public override string Shows => "the player's own panel, buffs, target and messages, at the HUD's scale: 1, 1.25, 2";
    public override IReadOnlyList<int> Pictures => [30, 60, 90];

    public override void Build(EngineHost host, PlayOptions options)
    {
        this.host = host;
        // A number in WHAT is held between 0.5 and 4; anything else keeps the HUD's own scale.
        var scale = float.TryParse(options.What, CultureInfo.InvariantCulture, out var named) ? Math.Clamp(named, 0.5f, 4) : ZyrHud.Scale;
        var files = GameFileSystem.Open(PracticeFolder.Original());
        // Must precede the panels and the backdrop, which ask for textures by path.
        ZyrUiTextures.ReadFrom(path => files.Read("Media", path));
        var texts = TextTable.Load(files, TextFiles.UiSystem);
        var hud = ZyrUi.Fill(ZyrUi.Rect((UiRect)ZyrUi.CreateCanvas("Canvas").Transform, "Hud"));
        hud.Owner.Add<Picture>(static picture => picture.Texture = ZyrUiTextures.Get(@"interface\loading\loading_europe_1.ddj"));
        var kit = new HudKit(scale, InterfaceRegistry.Shared(files));
        kit.UseTexts(texts.Get);

        me = new(hud, kit);
        me.Name!.Text = "Ada";
        me.Level!.Text = "42";
        me.SetRace(1);
        me.SetVitals(180, 900, 320, 560);
        // Same values as in SetVitals above, given to the bar directly with showNumbers off; the
        // next line does so for Mp.
        me.Hp!.Set(180, 900, showNumbers: false);
        me.Mp!.Set(320, 560, showNumbers: false);
        me.SetExp(0.4567);
        me.SetStats(new() { Strength = 120, Intellect = 60, PhyAtkMin = 300, PhyAtkMax = 420, PhyDef = 210, MagDef = 160, HitRate = 80, ParryRate = 75 }, 42);
        me.SetStatPoints(3);
        me.SetVuve(4);
        me.SetSelected(true);
        me.SetPk(2, 5, 1, texts.Get);

        // The race is fixed at 1 for whichever entity is shown.
        target = new(hud, kit, null, null, null, null, null) { RaceOf = static _ => 1 };
        messages = new(hud, kit);
        messages.Place(200, hud.Size.Y, 0, 0);
        messages.Relayout(hud.Size.X);
        messages.Write("You have gained 1,250 experience.", 1);
        messages.Write("The ferry to the lake island leaves in ten minutes from the old jetty, and it will not come back before the morning.", 6);

        board = new(hud, scale, texts.Get);
        ShowBuffs();
        ShowTarget(SpawnKind.Monster, "Boar king", 45, rarity: 3);
    }

    public override void Step(int frame)
    {
        // The warnings are always on here, whatever the vitals say, so they don't depend on 180 of
        // 900 being low.
        me.Tick(hpWarning: true, mpWarning: true, warningSound: false);
        board.Tick();
        // Picture 30 is taken before this, so berserk can show only from picture 60 on.
        if (frame == 31)
            me.StartBerserk(12_000);
        target.Tick();
        if (frame == 31)
        {
            // The new target is shown before its buff slots are filled, so that the slots go to
            // this target.
            ShowTarget(SpawnKind.Player, "Bertram of the lake", 40, rarity: 0);
            // Only the second of the four has its last argument true, which puts both cases side
            // by side.
            BuffViewerSlotInfo[] buffs = [.. Enumerable.Range(0, 4).Select(static i => new BuffViewerSlotInfo(@"icon\skill\vale\haste.ddj", "Haste", i == 1))];
            target.SetBuffSlots(buffs, [new(AbnormalStates.Icon(8), "Burns", false)]);
        }
        if (frame == 61)
        {
            ShowTarget(SpawnKind.Npc, "Miller", 0, rarity: 0);
            // Writes one line for each type from 0 to 7, before the panel is opened with its
            // filtering.
            for (byte type = 0; type < 8; type++)
                messages.Write($"A message of type {type}.", type);
            messages.Panel.Open();
            messages.Panel.ShowFiltering(true);
        }
        // A click on the first buff found takes two frames, press at 31 and release at 32. The
        // icon's area is read anew in both, and the mouse moves there before the button changes.
        if (frame is 31 or 32)
        {
            var icon = ((UiRect)board.Root.Owner.Find("Buff")!.Transform).ScreenArea;
            host.Window.Script.MoveMouse(icon.Center);
            host.Window.Script.MouseButton(icon.Center, down: frame == 31);
        }
    }

    /// <summary>
    /// Makes a new entity at each call, with id 1 and 600 of 1000 Hp, so a bar stands at 60 %. The
    /// 42 given to Show is the level on the player's own panel.
    /// </summary>
    void ShowTarget(SpawnKind kind, string name, byte level, byte rarity)
    {
        var entity = new SceneObject(name).Add<ZyrEntity>();
        entity.Init(1, kind, name, null, null);
        (entity.Level, entity.Rarity, entity.Hp, entity.MaxHp) = (level, rarity, 600, 1000);
        target.Show(entity, 42);
    }

    void ShowBuffs()
    {
        // Read once, so that all ends count from the same moment: buff 0 ends after 3 seconds,
        // buff 1 after 9 and buff 9 after 57, all within the total of 60. The board therefore
        // shows ten different stages at once.
        var now = Clock.Real;
        string[] icons = ["whirl", "mend", "haste", "guard", "arrow"];
        for (uint i = 0; i < 10; i++)
            board.Add(new()
            {
                Key = i + 1, Picture = $@"icon\skill\vale\{icons[i % 5]}.ddj", Name = "Haste Lv 3", Details = "Moves 20 % faster.", Total = 60, Ends = now + 6 * i + 3,
                Linked = i == 1, Cancel = BuffProtocol.CancelKind.Cancel,
            });
        // Has both limits partly used: 30 of 100 seconds overall, and 400 of 1000 ms for the day.
        board.SetItem(new() { Kind = BoardTimers.TimedItem, ItemId = 1, TotalMs = 100_000, ElapsedMs = 30_000, DailyLimitMs = 1000, TodayMs = 400 }, @"icon\item\vale\chest.ddj");
        // Each value has a single bit set, and the same bit picks the icon.
        foreach (var bit in new uint[] { 1, 8, 0x40, 0x800 })
            board.SetState(new(bit, 20_000, 5000, 0, 1), AbnormalStates.Icon(bit), endless: false);
        board.SetMaxLevelIcon(true, MaxLevelBuff.Tooltip(60));
    }
}
