using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game.Macro;

// Dying, and the way back to the hunt.
public sealed partial class ZyrMacroFeature
{
    const byte DeadState = 2;

    /// <summary>Questions of the server whether the player wants to be revived.</summary>
    const byte Resurrection = 4, OtherRevival = 8;

    // Seconds: between two looks at a dead player, until nobody awaits the way to town any more, until a scroll that couldn't be used is
    // tried again, and one that took him nowhere.
    const float DeathTimer = 5, TownWait = 10, ReverseRetry = 1, ReverseAgain = 60;

    float deathTimerAt = NotDue, reverseAt = NotDue, townAskedAt = NotDue;
    byte reverseMode = MacroHunt.ReverseModeRecall;

    void TickDeath()
    {
        if (World.Player is not { Gone: false, LifeState: DeadState })
        {
            deathTimerAt = NotDue;
            // Somebody was faster than the way to town.
            if (BotRunning && Mode == BotMode.Standby && Alive && Now - townAskedAt >= TownWait)
                Mode = BotMode.Attacking;
        }
        else if (deathTimerAt < 0)
            deathTimerAt = Now;
        else if (Now - deathTimerAt >= DeathTimer)
        {
            deathTimerAt = Now;
            if (BotRunning)
                HelpDead();
        }
    }

    void HelpDead()
    {
        switch (huntActive.Resurrect)
        {
            case MacroHunt.ResurrectScroll:
                UseBagItem(FirstInBag(MacroHunt.IsResurrectionScroll));
                break;
            case MacroHunt.ResurrectInTown:
                World.Send(CombatProtocol.ReturnToTown());
                reverseMode = MacroHunt.ReverseMode(huntActive.Reverse, afterDeath: true);
                (Mode, townAskedAt) = (BotMode.Standby, Now);
                break;
        }
    }

    void OnQuestion(Packet packet)
    {
        if (BotRunning && World.Player is { Gone: false } && !Alive && huntActive.Resurrect == MacroHunt.ResurrectWait && packet.RemainingRead() > 0
            && packet.ReadUInt8() is Resurrection or OtherRevival)
            World.Send(SimpleQuestionProtocol.Answer(yes: true));
    }

    /// <summary>The player stands in a new place.</summary>
    void OnArrived()
    {
        if (!BotRunning)
            return;
        Rest();
        sayAwayAt = Now + MacroHunt.StuckAfter;
        if (Mode == BotMode.Teleporting)
        {
            Mode = BotMode.Attacking;
            walkBack.Reset();
        }
        else if (Mode == BotMode.Standby)
        {
            Mode = BotMode.Teleporting;
            FillBag();
            if (CountInBag(MacroHunt.IsHpPotion) < MacroHunt.LowPotions || CountInBag(MacroHunt.IsMpPotion) < MacroHunt.LowPotions)
                StopBot();
            else
                reverseAt = Now + MacroHunt.ReverseAfter;
        }
    }

    void UseReverse()
    {
        if (Mode != BotMode.Teleporting)
            return;
        if (FirstInBag(MacroHunt.IsReverseScroll) is not (>= 0 and var slot))
            StopBot();
        else if (World.Inventory?.Get(slot)?.Ref is { } scroll)
            reverseAt = Now + (World.TrySend(InventoryProtocol.Use((byte)slot, scroll.Type, reverseMode)) ? ReverseAgain : ReverseRetry);
    }
}
