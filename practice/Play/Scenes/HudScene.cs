/*
 * Fills the whole heads-up display with made-up values over a still picture, without a game behind
 * it. Build points the client files at the practice folder, builds hud, menu, fight panel and
 * banner, and has ShowPeople and ShowQuests supply the people, buffs, chat and tasks. With the
 * option "crammed" the same calls get overlong names and huge counts, to show how the layout bears
 * them. Step ticks the parts and brings up banner, notices and menu at set frames.
 */
using ZyrMobile.Data;
using ZyrMobile.Net;
using ZyrMobile.Stage;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Practice.Play.Scenes;

/// <summary>Everything that lies over the world, filled as in a fight, over a picture of the land.</summary>
public sealed class HudScene : PlayScene
{
    static readonly string[] icons = ["sword", "bow", "shield", "cape", "potion", "arrows"];

    ZyrHud hud = null!;
    ZyrUnderBar menu = null!;
    RegionBannerView banner = null!;

    public override string Name => "hud";
    public override string Shows => "the bars, the stick, banners and the menu around the world; \"crammed\" shows names and buffs without measure";
    public override IReadOnlyList<int> Pictures => [40, 80];

    public override void Build(EngineHost host, PlayOptions options)
    {
        // The root has to be set before the textures and texts below are read from it.
        ClientFiles.Root = PracticeFolder.Original();
        ZyrUiTextures.ReadFrom(ClientFiles.ReadMedia);
        var texts = TextTable.Load(ClientFiles.Files, TextFiles.UiSystem);
        var canvas = (UiRect)ZyrUi.CreateCanvas("Canvas").Transform;
        // Made before the hud on the same canvas, as the backdrop for it. It takes no touches, so
        // they are left to the controls.
        ZyrUi.Fill(ZyrUi.Rect(canvas, "Land")).Owner.Add<Picture>(static land =>
            (land.Texture, land.TakesTouches) = (ZyrUiTextures.Get(@"interface\loading\loading_europe_1.ddj"), false));

        // The hud's actions all lead to an empty method, as there is no game to answer them.
        hud = ZyrHud.Build(canvas, new(static _ => true, None, None, None, None, None, None, None, None, None));
        hud.UseTexts(texts.Get);
        menu = ZyrUnderBar.Build((UiRect)hud.Root.Transform, key => texts.Get(key), ZyrHud.Scale)!;
        // The first four icons become skills 1 to 4, each with 90 seconds to wait after use.
        SkillInfo?[] skills = [.. icons.Take(4).Select(static (icon, i) => new SkillInfo { Id = (uint)i + 1, IconPath = $@"item\vale\{icon}.ddj", ReuseDelayMs = 90_000 })];
        // Needs the menu, and comes before the lines that use hud.Combat.
        hud.UseCombatPanel(menu);
        hud.Combat!.SetSkills(skills, hud.Combat.StartCooldown);
        // Sets the second skill waiting from the start, so that a running cooldown can be seen.
        hud.Combat.StartCooldown(skills[1]!);
        hud.Combat.ShowItem(0, ZyrUiTextures.Get(@"icon\item\vale\potion.ddj"), 30, new());
        // The action flips the flag kept here and hands it back to the panel, so the button shows
        // its new state.
        hud.Combat.On = CombatActions.None with { HideObjectToggled = () => hud.Combat.SetHideObject(isHidden = !isHidden) };
        banner = RegionBannerView.Build((UiRect)hud.Root.Transform, ZyrHud.SharedRegistry, ZyrHud.Scale);
        ShowPeople(options.What == "crammed");
    }

    /// <param name="crammed">Names of 64 letters, values beyond their maximum, 500 buffs.</param>
    void ShowPeople(bool crammed)
    {
        // Only whole repeats fit into 64: eight letters come eight times, but the 17 of the chat
        // line come three times and make 51.
        string Name(string plain, string letters) => crammed ? string.Concat(Enumerable.Repeat(letters, 64 / letters.Length)) : plain;

        hud.Title!.Text = Name("Rowan", "Wäñżöw龍虎Жя가나");
        hud.Level!.Text = crammed ? "255" : "12";
        // When crammed, the value is the largest uint, 4,294,967,295, above a maximum of
        // 4,000,000,000. That tries both long numbers and a bar filled past its end.
        hud.PlayerInfo!.SetVitals(crammed ? uint.MaxValue : 450, crammed ? 4_000_000_000 : 900, 300, 300);
        hud.MyHp!.Set(450, 900, showNumbers: true);
        hud.MyMp!.Set(300, 300, showNumbers: true);
        hud.PlayerInfo.SetVuve(5);
        var tansy = new SceneObject("Tansy").Add<ZyrEntity>();
        tansy.Init(5, SpawnKind.Player, Name("Tansy", "WMWMWMWM"), null, null);
        hud.ShowTarget(tansy);
        // One count serves both the target's buffs and the player's own board; the six icons are
        // used in turn.
        var count = crammed ? 500 : 14;
        hud.Target!.SetBuffSlots([.. Enumerable.Range(0, count).Select(static i => new BuffViewerSlotInfo($@"icon\item\vale\{icons[i % icons.Length]}.ddj", "a buff", false))], []);
        board = new((UiRect)hud.Root.Transform, ZyrHud.Scale, static _ => null);
        // Each buff has 300 of 400 seconds left, so its clock starts at three quarters. Numbers 0,
        // 3, 6 and so on are marked Lower.
        for (var i = 0u; i < count; i++)
            board.Add(new() { Key = i + 1, Name = "Shelter", Picture = $@"icon\item\vale\{icons[i % icons.Length]}.ddj", Ends = Clock.Real + 300, Total = 400, Lower = i % 3 == 0 });
        for (var i = 0; i < 5; i++)
            hud.AddChat(ChatType.All, Name("Melilot", "Melilot "), Name("My boots want mending again.", "boots boots boot "), outgoing: false);
        hud.ShowSystemMessage("You gained 1,250 experience.", 0xFFDBC99B);
        hud.ShowSystemMessage("You gained 40 skill experience.", 0xFFDBC99B);
        ShowQuests(crammed ? 3 : 1, crammed ? 12 : 2);
    }

    void ShowQuests(int count, int tasks)
    {
        var feature = new ZyrQuestFeature();
        // The quests are put into the book before the tracker is made and refreshed with the same
        // numbers, 1 to count. Crammed, that comes to 3 quests with 12 tasks each.
        for (var id = 1u; id <= count; id++)
        {
            var quest = new QuestProgress { RefQuestId = id };
            for (var task = 1; task <= tasks; task++)
                quest.SetTask(new((byte)task, (byte)(task == 1 ? 2 : 1), "", []));
            feature.Book.Apply(new(QuestUpdate.Added, id, quest));
        }
        var tracker = new ZyrQuestTracker(new() { Root = (UiRect)hud.Root.Transform, Layouts = ZyrHud.SharedRegistry, Scale = ZyrHud.Scale }, feature);
        tracker.Refresh([.. Enumerable.Range(1, count).Select(static id => (uint)id)]);
    }

    /// <summary>
    /// Built in ShowPeople, which Build calls; Step relies on it from the first frame.
    /// </summary>
    BuffBoard board = null!;

    bool isHidden;

    public override void Step(int frame)
    {
        hud.Tick();
        hud.Combat!.Tick();
        board.Tick();
        if (frame == 2)
            banner.Show(new("Reedham", "A village by the lake", "Held by Heron (Ada)"));
        // Falls between the pictures at 40 and 80, so the first shows the hud before the notices
        // and the opened menu, the second after them.
        if (frame == 45)
        {
            hud.ShowNotify(NotifyKind.Notice, "The ferry leaves in ten minutes.");
            hud.ShowNotify(NotifyKind.Warning, "Your bag is full.");
            hud.ShowNotify(NotifyKind.Quest, "Wolves hunted: 3 of 10");
            menu.Click(ZyrUnderBar.MenuButton);
        }
    }

    static void None() { }
}
