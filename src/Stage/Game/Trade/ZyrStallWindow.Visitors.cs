using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// Who is in the stall, as listed beside the talk: its owner, then his visitors.
public sealed partial class ZyrStallWindow
{
    const int MostPeople = StallProtocol.MaxVisitors + 1;

    KeptLines<uint>? people;

    void ShowPeople()
    {
        if (people == null)
            return;
        people.Begin();
        if (ownerName != "")
            people.Add(0, ownerName);
        foreach (var visitor in stall.Visitors)
            if (Handlers.Ask(NameOf, visitor, null, "to name a visitor") is { Length: > 0 } name && name != ownerName)
                people.Add(visitor, name);
        people.End();
    }
}
