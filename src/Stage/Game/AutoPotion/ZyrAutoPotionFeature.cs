/*
 * Uses items for the player when his vitals or states call for it. Tick gives the current values
 * to the brain, which has Drink as its callback; Drink picks the item for a row, sends the use and
 * notes it in the hold. Settings are taken from World.Me on attaching and after a teleport, and
 * Save passes a confirmed choice to the brain, World.Me and the server. While the bot drinks, Tick
 * rests and the menu turns to the bot's tab first.
 */
using ZyrMobile.Stage.Game.Macro;

namespace ZyrMobile.Stage.Game;

/// <summary>Drinks for the player from his quick places, as he chose in its window. A server may leave that to the bot.</summary>
public sealed class ZyrAutoPotionFeature(Func<ZyrPagesFeature?> pages, Func<ZyrMacroFeature?> bot) : WorldFeature
{
    const string MenuId = "#123";

    readonly MacroItemHold hold = new();
    AutoPotionBrain brain = null!;
    ZyrAutoPotionWindow? window;

    /// <summary>The bot has potions of its own.</summary>
    bool BotDrinks => bot() is { UsesIzyrPotion: true };

    public override void Tick(float deltaTime)
    {
        if (BotDrinks || World.IsTeleporting || World.Me is not { } me)
            return;
        // The brain is ticked for a dead player too, and learns of it from this flag.
        var lives = World.Player is { Gone: false, Dead: false, LifeDead: false };
        // A new life begins with nothing refused.
        if (!lives)
            hold.Clear();
        World.MyVitals(out var hp, out var maxHp, out var mp, out var maxMp);
        brain.Tick(Clock.Real, new(lives, hp, maxHp, mp, maxMp, World.Buffs?.StatesOf(me.UniqueId) ?? 0));
    }

    protected override void Attached()
    {
        brain = new(World.ReuseDelays, Drink);
        TakeSettings();
        Observe(InventoryProtocol.UseResponse, packet => hold.OnAnswer(packet, World.Inventory, (float)Clock.Real));
        Listen(() => World.Teleported += TakeSettings, () => World.Teleported -= TakeSettings);
        Listen(() => World.RegisterMenu(MenuId, Toggle), () => World.UnregisterMenu(MenuId, Toggle));
    }

    protected override void Detached()
    {
        window?.Dispose();
        window = null;
    }

    /// <summary>The server's, which come with the character.</summary>
    void TakeSettings()
    {
        // The window closes because it would still show the settings from before, and confirming
        // those would replace the ones just taken.
        hold.Clear();
        window?.Close();
        if (World.Me is { } me)
            brain.Reset(me.AutoPotion);
    }

    void Drink(int row)
    {
        var now = (float)Clock.Real;
        // The checks run in this order because the key exists only once TryPick has found an item.
        // The "is var" test holds for any value and merely names the key, which is used again
        // below.
        if (World.IsHeld(Holds.UseByItself)
            || ItemUseRules.RefusedInFlagWar(World.Me?.PkFlag ?? 0, pages() is { ModeChanging: true })
            || !brain.TryPick(row, World.Me, World.Inventory, Clock.Real, out var use)
            || MacroItemHold.KeyOf(use.Item.Ref) is var key && hold.Holding(key, 0, now))
            return;
        // Only a use that was really sent is put on hold.
        if (World.TrySend(InventoryProtocol.Use(use.Slot, use.Item.Ref!.Type)))
            hold.Sent(key, now);
        // Until the answer to another item is there, it is tried again in each frame.
        else
            brain.Retry(row);
    }

    void Toggle()
    {
        // When the bot can't show its tab, the own window opens instead.
        if (BotDrinks && bot()!.TogglePotionTab())
            return;
        if (window is { IsOpen: true })
            window.Close();
        else if (Window() is { } shown)
            shown.Open(brain.Settings);
    }

    ZyrAutoPotionWindow? Window()
    {
        // Made at the first use, so Save is subscribed once per window. Without a context this
        // stays null and Toggle shows nothing.
        if (window == null && World.Windows() is { } context)
        {
            window = new(context);
            window.Confirmed += Save;
        }
        return window;
    }

    void Save(AutoPotionSettings chosen)
    {
        if (chosen.Equals(brain.Settings))
            return;
        brain.Apply(chosen);
        World.Me?.AutoPotion = chosen;
        World.Send(AutoPotionProtocol.Save(chosen));
    }
}
