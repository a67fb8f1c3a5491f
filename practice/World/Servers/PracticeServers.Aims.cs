using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

// For whoever watches what players do.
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
                if (client.Character is not { } who || !Aims.Counts(request.Opcode))
                    return null;
                var hit = aims.Of(who, request);
                client.HasRefused = false;
                // Nobody strikes the innocent here; he has asked for it all the same.
                return () => value(client, request, client.HasRefused && request.Opcode != ActionProtocol.ActionRequest ? [] : hit);
            };
        }
    }
}
