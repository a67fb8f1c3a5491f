using KestravaSecurityApi;

namespace ZyrMobile.Practice.Servers;

// Who watches what players do, and whom it aims.
public sealed partial class PracticeServers
{
    /// <summary>Hears of each request for which <see cref="Aims.Counts"/> holds, in their order: whom or what it hit, nobody if it was refused.</summary>
    public Action<ServerClient, Packet, IReadOnlyList<Aim>>? Answered
    {
        get;
        set
        {
            field = value;
            Agent.Watched = value == null ? null : (client, request) =>
            {
                if (client.Character is not { } who || !Aims.Counts(request))
                    return null;
                var hit = aims.Of(who, request);
                client.HasRefused = false;
                return () => value(client, request, client.HasRefused ? [] : hit);
            };
        }
    }
}
