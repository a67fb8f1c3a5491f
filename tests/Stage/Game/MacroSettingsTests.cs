using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Macro;
using ZyrMobile.Tests.Stage.UI;

namespace ZyrMobile.Tests.Stage.Game;

/// <summary>The window of the bot's settings, with a server that has kept none so far.</summary>
[Collection("engine")]
public sealed class MacroSettingsTests : IDisposable
{
    const byte SwordPlace = 13, PotionPlace = 14, ScrollPlace = 15;

    readonly KitStage stage = new();
    readonly PacketRouter router = new();
    readonly Dictionary<MacroConfigType, string> saved = [];
    readonly List<string> told = [];
    readonly WorldServices world;
    readonly Inventory bag = new(new() { InventorySize = 45 });
    readonly ZyrMacroFeature bot = new();

    public MacroSettingsTests()
    {
        ClientFiles.Root = PracticeFolder.Original();
        ZyrUiTextures.ReadFrom(ClientFiles.ReadMedia);
        world = new()
        {
            HudRoot = stage.Canvas, HudScale = 1, Data = GameData.Load(ClientFiles.Files), Ui = InterfaceRegistry.Shared(ClientFiles.Files, ClientFiles.ReadMedia), Inventory = bag,
            Me = new() { Level = 5, Skills = { Names.Skills.Slash, Names.Skills.Whirl, Names.Skills.Guard } },
            ServerConfig = new()
            {
                EnableMacroAutoPotion = true, UseIzyrAutoPotion = true, EnableMacroAutoSkills = true, EnableMacroAutoHunt = true, EnableMacroAutoScroll = true, EnableMacroAutoParty = true,
                ServerMaxLevel = 120,
            },
            SystemLineArgbSource = (line, _) => told.Add(line), SendPacket = Sent,
        };
        IconDrag.On(stage.Canvas);
        world.MainPopup = new(world.Windows()!, bag, told.Add, static (_, _) => { });
        Put(SwordPlace, Names.Objects.Sword);
        Put(PotionPlace, Names.Objects.Potion);
        Put(ScrollPlace, Names.Objects.HasteScroll);
        bot.Attach(world, router);
        Receive(ItemReuseDelays.SavedDelays, 0);
        Receive(MacroConfigProtocol.Reply, MacroConfigProtocol.Marker, MacroConfigProtocol.ActionDone);
        Assert.True(bot.ToggleSettings());
        Pass(0.5);
    }

    public void Dispose()
    {
        bot.Detach();
        stage.Dispose();
    }

    ZyrMacroSettingsWindow Window => bot.SettingsWindow!;

    [Fact]
    public void SkillsAreChosenByTapAndByDragging()
    {
        Tap("Tab Auto-Skills");
        Tap("Acquired 2");
        Tap("Button ", "Page tooltip");
        Drag("Acquired 1", "Use 9");
        Drag("Acquired 1", "Use 3");
        Assert.EndsWith("This skill is already in the list", Assert.Single(told), StringComparison.Ordinal);
        Drop(SwordPlace, "Weapon");
        Drop(SwordPlace, "Shield");
        Save();
        Assert.StartsWith($$$"""{"attack_skills":{"weapon_Id":{{{Names.Objects.Sword}}},"shield_id":0,"skills":[{"id":9000,"skill":{{{Names.Skills.Whirl}}}},{"id":9011,"skill":{{{Names.Skills.Slash}}}}]}""",
            saved[MacroConfigType.Skill], StringComparison.Ordinal);

        bot.ToggleSettings();
        Pass(0.5);
        Drag("Use 0", "Use 9");
        Drag("Use 9", "Acquired 0");
        Save();
        Assert.Contains("\"skills\":[]}", saved[MacroConfigType.Skill].Split("buff_skills")[0], StringComparison.Ordinal);
    }

    [Fact]
    public void CancelTakesBackWhatWasNotSaved()
    {
        Drop(PotionPlace, "Row 104"); // not for mana
        Drop(PotionPlace, "Row 103");
        Tap("Tab Auto-Hunt");
        Scene.Current.Find("Row 60")!.GetBelow<PcCombo>()!.Selected = 6;
        Tap("Sub 47");
        Drop(PotionPlace, "Scroll 301");
        Drop(ScrollPlace, "Scroll 301");
        Assert.Equal((Names.Objects.Potion, 0u, 50, Names.Objects.HasteScroll),
            (bot.Potion.Rows[0].RefObjId, bot.Potion.Rows[1].RefObjId, bot.Hunt.RangeMetres, bot.Scrolls.Slots[1]));
        Assert.Equal(MacroAutoScroll.NotSupported, Assert.Single(told));
        // A scroll that ran out leaves its place, whichever page shows.
        Tap("Tab Auto-Potion");
        bag.Slots.Remove(ScrollPlace);
        bag.NotifyChanged();
        Pass(0.1);
        Assert.True(bot.Scrolls.IsEmpty);
        Tap("Cancel");
        Assert.False(Window.IsOpen);
        Assert.Equal((0u, 5, true), (bot.Potion.Rows[0].RefObjId, bot.Hunt.RangeMetres, bot.Scrolls.IsEmpty));
    }

    [Fact]
    public void ADoubleClickListsOrRemovesOnePlayer()
    {
        List<ZyrEntity> near = [];
        foreach (var name in new[] { "Ann", "Ben", "Cid" })
        {
            near.Add(new SceneObject(name).Add<ZyrEntity>());
            near[^1].Init(1, SpawnKind.Player, name, null, null);
        }
        world.EntitiesSource = () => near;
        Tap("Tab Auto-Skills");
        Tap("Sub 2");
        Tap("Add");
        Tap("Add");
        Assert.Equal(["Ann", ""], Listed());
        stage.Wait(1);
        Tap("Add");
        Assert.Equal(["Ann", "Ben"], Listed());
        stage.Wait(1);
        Tap("Remove");
        Tap("Remove");
        Assert.Equal(["Ben", ""], Listed());

        static IEnumerable<string> Listed() => Enumerable.Range(0, 2).Select(static i => Scene.Current.Find($"Name {i}")!.GetBelow<PcText>()!.Text);
    }

    [Fact]
    public void ThePartysTitleAndLevelsFollowTheRules()
    {
        Tap("Tab Auto-Party");
        var (title, level) = (Edit("Title"), Edit("Max level"));
        Assert.Equal(("Who comes hunting?", "120"), (title.Text, level.Text));
        Tap("Objective 1");
        Assert.Equal("Help with a quest", title.Text);
        title.TypeText("My own");
        Tap("Objective 0");
        level.TypeText("150");
        Assert.Equal(("My own", 120), (bot.AutoParty.Title, bot.AutoParty.MaxLevel));
        Tap("Exp Free-For-All");
        Tap("Exp Free-For-All");
        Assert.False(bot.AutoParty.ExpShare);

        for (var i = 0; i < 9; i++)
        {
            Edit("Name").TypeText($" Name{i} ");
            Tap("Add typed");
        }
        Tap("Row 1");
        Tap("Remove");
        Assert.Equal(["Name0", "Name2", "Name3"], bot.AutoParty.Names.Take(3));
        Assert.Equal(8, bot.AutoParty.Names.Count);
    }

    static PcEdit Edit(string name) => Scene.Current.Find("Auto-Party")!.Find(name)!.Get<PcEdit>()!;

    void Save()
    {
        Tap("Save");
        Assert.False(Window.IsOpen);
        Pass(7);
    }

    void Drop(byte place, string over)
    {
        var area = Middle(over, "Slot");
        Assert.True(Window.DropFromBag(place, bag.Get(place)!, area));
        stage.Frames();
    }

    static Vector2 Middle(string control, string? part = null)
    {
        var found = Scene.Current.Find(control)!;
        return ((UiRect)((part == null ? null : found.Find(part)) ?? found).Transform).ScreenArea.Center;
    }

    void Tap(string control, string within = "Macro settings")
    {
        var middle = Middle(within, control);
        stage.Tap(middle.X, 720 - middle.Y);
        Pass(0.1);
    }

    void Drag(string from, string to)
    {
        var (start, end) = (Middle(from), Middle(to));
        var script = stage.Host.Window.Script;
        script.MouseButton(start, down: true);
        stage.Frames();
        script.MoveMouse(start + new Vector2(30, 0));
        stage.Frames();
        script.MoveMouse(end);
        stage.Frames();
        script.MouseButton(end, down: false);
        Pass(0.1);
    }

    void Sent(Packet packet)
    {
        if (packet.Opcode == MacroConfigProtocol.Request && packet.GetBytes() is [_, MacroConfigProtocol.ActionSave, var type, _, _, .. var text])
            saved[(MacroConfigType)type] = System.Text.Encoding.ASCII.GetString(text);
    }

    void Pass(double seconds)
    {
        for (; seconds > 0; seconds -= 0.1)
            bot.Tick(0.1f);
        stage.Frames(2);
    }

    void Put(byte place, uint item)
    {
        bag.Slots[place] = new() { RefItemId = item, Ref = world.Data!.Items!.Get(item), Stack = 3 };
        bag.NotifyChanged();
    }

    void Receive(ushort opcode, params byte[] payload)
    {
        var packet = new Packet(opcode, encrypted: false, massive: false, payload);
        packet.Lock();
        router.Dispatch(packet);
        router.Notify(packet);
        stage.Frames();
    }
}
