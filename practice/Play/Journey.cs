namespace ZyrMobile.Practice.Play;

/// <summary>
/// A way through the real program, gone as a person would: one file each in Journeys, found by its name.
/// It has arrived when <see cref="Go"/> ends without a failure.
/// </summary>
public abstract class Journey
{
    public abstract string Name { get; }

    /// <summary>One line for the list of journeys.</summary>
    public abstract string Shows { get; }

    /// <summary>Side roads of the practice servers that this journey takes.</summary>
    public virtual string Servers => "";

    /// <summary>The game finds its files; otherwise its folder is empty when it starts.</summary>
    public virtual bool IsInstalled => true;

    /// <summary>Starts as players do: the publisher's configuration says where the servers are, the game is installed and updated.</summary>
    public virtual bool IsSigned => false;

    /// <summary>Prepares the folder of a player's game before the program starts.</summary>
    public virtual void Prepare(PracticeRun practice)
    {
    }

    /// <summary>Real seconds are its point; otherwise it goes on as fast as the machine can once the village shows.</summary>
    public virtual bool TakesItsTime => false;

    /// <summary>Takes minutes, so that whoever plays many begins with it.</summary>
    public virtual bool IsLong => false;

    public abstract Task Go(Player player);
}
