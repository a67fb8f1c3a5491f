using KestravaSecurityApi;
using static ZyrMobile.Stage.Game.Macro.ZyrMacroFeature;

namespace ZyrMobile.Stage.Game.Macro;

/// <summary>What happens when the player dies, until he is back where he hunted.</summary>
sealed class BotRevival(BotContext bot, BotBag bag) : BotPart(bot)
{
    const byte DeadState = 2;

    /// <summary>Questions of the server whether the player wants to be revived.</summary>
    const byte Resurrection = 4, OtherRevival = 8;

    // Seconds: between two looks at a dead player, until nobody awaits the way to town any more, and until a scroll that couldn't be used
    // is tried again.
    const float DeathTimer = 5, TownWait = 10, ScrollRetry = 1;

    float lookedAt = NotDue, townAskedAt = NotDue, scrollAt = NotDue;
    byte scrollLeadsTo;

    /// <summary>The server hasn't answered the scroll yet.</summary>
    bool isScrollAsked;

    public BotMode Tick(BotMode mode)
    {
        if (World.Player is not { Gone: false, LifeState: DeadState })
        {
            lookedAt = NotDue;
            // Somebody was faster than the way to town.
            return Bot.IsRunning && mode == BotMode.Standby && Bot.Alive && Now - townAskedAt >= TownWait ? BotMode.Attacking : mode;
        }
        if (lookedAt >= 0 && Now - lookedAt < DeathTimer)
            return mode;
        var hasJustDied = lookedAt < 0;
        lookedAt = Now;
        // A new life begins with nothing drunk.
        if (hasJustDied)
            bag.ForgetUses();
        if (hasJustDied || !Bot.IsRunning)
            return mode;
        if (Bot.Hunt.Resurrect == MacroHunt.ResurrectScroll)
            bag.Use(bag.First(MacroHunt.IsResurrectionScroll));
        if (Bot.Hunt.Resurrect != MacroHunt.ResurrectInTown)
            return mode;
        World.Send(CombatProtocol.ReturnToTown());
        townAskedAt = Now;
        return BotMode.Standby;
    }

    /// <returns>Null when he has too little to drink to leave the town again.</returns>
    public BotMode? ModeAfterArrival(BotMode mode)
    {
        if (mode == BotMode.Teleporting)
            return BotMode.Attacking;
        if (mode != BotMode.Standby)
            return mode;
        if (bag.Count(MacroHunt.IsHpPotion) < MacroHunt.LowPotions || bag.Count(MacroHunt.IsMpPotion) < MacroHunt.LowPotions)
            return null;
        (scrollAt, isScrollAsked) = (Now + MacroHunt.ReverseAfter, false);
        scrollLeadsTo = MacroHunt.ReverseMode(Bot.Hunt.Reverse, afterDeath: true);
        return BotMode.Teleporting;
    }

    /// <summary>Reads the scroll that leads back to the hunt, when it is time.</summary>
    /// <returns>False when he has none.</returns>
    public bool ReadsScroll(BotMode mode)
    {
        if (scrollAt < 0 || scrollAt > Now)
            return true;
        scrollAt = NotDue;
        if (mode != BotMode.Teleporting)
            return true;
        if (bag.First(MacroHunt.IsReverseScroll) is not (>= 0 and var slot))
            return false;
        if (World.Inventory?.Get(slot)?.Ref is { } scroll)
        {
            isScrollAsked = World.TrySend(InventoryProtocol.Use((byte)slot, scroll.Type, scrollLeadsTo));
            scrollAt = Now + (isScrollAsked ? MacroHunt.ScrollAgain : ScrollRetry);
        }
        return true;
    }

    /// <summary>Whoever was never called home has no place to be taken back to: then the scroll leads to where he fell.</summary>
    public void OnUseAnswered(Packet packet)
    {
        var isAnswer = isScrollAsked;
        isScrollAsked = false;
        if (isAnswer && scrollAt >= 0 && scrollLeadsTo == MacroHunt.ReverseModeRecall && packet.RemainingRead() >= 3 && !InventoryProtocol.ReadUse(packet).Success)
            (scrollLeadsTo, scrollAt) = (MacroHunt.ReverseModeDeath, Now + MacroHunt.ReverseAfter);
    }

    public void OnQuestion(Packet packet)
    {
        if (Bot.IsRunning && World.Player is { Gone: false } && !Bot.Alive && Bot.Hunt.Resurrect == MacroHunt.ResurrectWait && packet.RemainingRead() > 0
            && packet.ReadUInt8() is Resurrection or OtherRevival)
            World.Send(SimpleQuestionProtocol.Answer(yes: true));
    }

    public override void End() => scrollAt = NotDue;
}
