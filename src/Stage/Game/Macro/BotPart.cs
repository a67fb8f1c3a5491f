namespace ZyrMobile.Stage.Game.Macro;

/// <summary>A part of the bot. What it remembers it also forgets by itself, when it hears that something is over.</summary>
abstract class BotPart(BotContext bot)
{
    protected const float LongAgo = -1000, NotDue = -1;

    protected BotContext Bot => bot;
    protected WorldServices World => bot.World;
    protected float Now => bot.Now;

    /// <summary>A hunt begins here.</summary>
    public virtual void Begin()
    {
    }

    /// <summary>Something else comes first, which may have interrupted a cast or a chase. No skill and no monster is to blame for that.</summary>
    public virtual void Rest()
    {
    }

    /// <summary>The hunt is over; it rests already.</summary>
    public virtual void End()
    {
    }

    /// <summary>The player stands in a new place.</summary>
    public virtual void Arrive()
    {
    }

    /// <summary>The next character has settings of his own.</summary>
    public virtual void LogOut()
    {
    }
}
