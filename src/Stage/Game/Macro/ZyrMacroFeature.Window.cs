/*
 * Builds the settings window when it is first asked for, and saves or takes back what the player
 * changed in it. The window works directly on the live settings: Saved leads to SaveAll, which
 * writes them to the store, and Reverted to Revert, which loads the stored ones again. DropWindow
 * discards the window, and the next call of Window builds a new one. SkillsSource is how the
 * window reads skills, items and players from the world.
 */
using ZyrMobile.Stage.Game.Trade;

namespace ZyrMobile.Stage.Game.Macro;

// The window of the settings: it changes them in place, and here they are saved or taken back.
public sealed partial class ZyrMacroFeature
{
    const string BotTitle = "ZYR Macro", PotionTitle = "Auto Potion";
    /// <summary>
    /// Only the starting capacity of the list; more skills make it grow.
    /// </summary>
    const int MostLearned = 256;

    ZyrMacroSettingsWindow? window;

    /// <summary>Null until it was first opened.</summary>
    internal ZyrMacroSettingsWindow? SettingsWindow => window;

    /// <summary>Opens or closes the window of the settings.</summary>
    public bool ToggleSettings()
    {
        // Null as long as World has no windows to offer; then nothing opens and the caller gets
        // false.
        if (Window() is not { } window)
            return false;
        if (window.IsOpen)
            window.Close();
        else
            window.Open(Potion, lists.Skills, lists.Party, Hunt);
        return true;
    }

    /// <summary>The same, with its page of potions.</summary>
    public bool TogglePotionTab()
    {
        if (!ToggleSettings())
            return false;
        // The toggle may just have closed the window, and then there is no page to show.
        if (window is { IsOpen: true })
            window.ShowPotionTab();
        return true;
    }

    void TickWindow() => window?.Tick();

    ZyrMacroSettingsWindow? Window()
    {
        // An existing window is returned as it is, otherwise null when there is no context.
        if (window != null || World.Windows() is not { } context)
            return window;
        var trade = new TradeUi(World.HudRoot, World.Data, World.Ui, key => World.Text(key, ""), World.HudScale)
        {
            MyLevel = () => bot.MyLevel, Equipped = slot => World.Inventory?.Get(slot),
        };
        // The title, the pages and the inventory are fixed at this moment. When the switches
        // change, an existing window keeps the old ones until DropWindow and a new build.
        window = new(context, new()
        {
            Title = Switches is { EnableMacroAutoPotion: true, EnableMacroAutoSkills: false, EnableMacroAutoHunt: false } ? PotionTitle : BotTitle,
            Inventory = World.Inventory,
            Potion = Switches == null || OwnPotion(Switches),
            Skills = SkillsAllowed,
            Hunt = HuntAllowed,
            SkillsSource = new SkillsSource(bot, lines, lists, party),
            Scrolls = ScrollOn ? scrolls : null,
            AutoParty = AutoPartyAllowed ? party : null,
            AllPotions = potions.AllRows,
            CoolTimes = World.CoolTimes,
            ItemCooldown = World.DelayInBag,
            ItemText = item => trade.TooltipText(item),
        })
        { BagWindow = World.MainPopup };
        // Paired with RemovePartner in DropWindow; whatever is tied to the window here has to be
        // untied there.
        World.MainPopup?.AddPartner(window);
        window.Saved += SaveAll;
        window.Reverted += Revert;
        window.Edited += potions.Refresh;
        return window;
    }

    void DropWindow()
    {
        if (window == null)
            return;
        // Taken off its partner before it is disposed, so that the popup does not keep a dead
        // window.
        World.MainPopup?.RemovePartner(window);
        window.Dispose();
        window = null;
    }

    void Revert()
    {
        potions.Revert(store.Get(MacroConfigType.Potion));
        lists.Load();
        LoadHunt();
        LoadScrolls();
    }

    /// <summary>Saves whatever the server allows; the window stays open when something could not be saved.</summary>
    void SaveAll()
    {
        // Before the store is ready nothing is written, and the edits stay in the window.
        if (!store.Ready)
        {
            lines.Error(LoadingLine);
            return;
        }
        var saved = true;
        if (UsesIzyrPotion)
        {
            saved = Save(MacroConfigType.Potion, Potion.ToJson());
            // Potions start anew only with settings that were really saved.
            if (saved)
                potions.Start("saved");
        }
        // The &= evaluates its right side even after a failure, so one page that cannot be saved
        // does not keep the others from being saved.
        if (SkillsAllowed)
            saved &= lists.Save();
        if (HuntAllowed)
        {
            saved &= Save(MacroConfigType.Hunt, Hunt.ToJson());
            // The bot gets a copy, so later edits in the window do not reach a running hunt before
            // the next save.
            bot.Hunt = Hunt.Clone();
        }
        // Null means that there is nothing to save for scrolls, which is no failure.
        if (MacroAutoScroll.SaveJson(Switches is { EnableMacroAutoScroll: true }, Scrolls) is { } chosen)
            saved &= Save(MacroConfigType.AutoScroll, chosen);
        if (AutoPartyAllowed)
            saved &= Save(MacroConfigType.AutoParty, party.Apply());
        if (saved)
            window?.Close();
    }

    sealed class SkillsSource(BotContext bot, BotLines lines, BotSkillLists lists, BotParty party) : IMacroSkillsSource
    {
        readonly List<uint> learned = new(MostLearned);

        WorldServices World => bot.World;

        public IReadOnlyList<uint> Learned
        {
            get
            {
                // One list is refilled at each read, so a caller who keeps an earlier result sees
                // it change. Without a character it is empty.
                learned.Clear();
                if (World.Me is { } me)
                    learned.AddRange(me.Skills);
                return learned;
            }
        }

        public IReadOnlyList<uint>? ItemSkills => World.MainPopup?.WornItemSkills;
        public SkillTree? Tree => World.SkillTree;
        public Inventory? Inventory => World.Inventory;
        public MyCharacter? Me => World.Me;
        public SkillInfo? Skill(uint id) => lists.Find(id);
        public SkillInfo? FindSkill(string? codeName) => World.Data?.Skills?.Find(codeName);
        public IEnumerable<string> PlayersInView() => party.PlayersInView();
        public void Line(string text) => lines.Error(text);
        /// <summary>
        /// A null key gives null without a lookup.
        /// </summary>
        public string? Text(string? key) => key == null ? null : World.Text(key);
    }
}
