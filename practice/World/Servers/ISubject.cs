using KestravaSecurityApi;

namespace ZyrMobile.Practice.Servers;

/// <summary>One subject of the village. The servers have all of them in one list, and a subject takes what concerns it.</summary>
interface ISubject
{
    /// <summary>Begins to answer requests.</summary>
    void AddTo(PacketServer server)
    {
    }

    /// <summary>Somebody has come into the world, or from elsewhere in it, and sees what is around him.</summary>
    void Welcome(ServerClient client, PracticeCharacter who)
    {
    }

    /// <summary>He is taken elsewhere.</summary>
    void Leave(ServerClient client, PracticeCharacter who)
    {
    }

    /// <summary>A moment passes.</summary>
    void Live()
    {
    }

    /// <summary>Answers a request to move things or gold, whose kind has been read.</summary>
    /// <returns>False when it is about something else.</returns>
    bool Change(ServerClient client, PracticeCharacter who, Packet request) => false;

    /// <summary>Lets him use something out of his bag.</summary>
    /// <param name="request">Read up to the thing's place.</param>
    /// <returns>False for all other things.</returns>
    bool Use(ServerClient client, PracticeCharacter who, Goods goods, byte place, Packet request) => false;
}
