using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>
/// Delivers received packets by opcode: at most one handler owns an opcode, any number watch it.
/// A handler that fails is reported by <see cref="Failed"/> and never stops the others. Main thread only.
/// </summary>
public sealed class PacketRouter
{
    readonly Dictionary<ushort, Registration> owners = [];
    readonly Dictionary<ushort, Registration[]> watchers = []; // replaced, never changed, so that a running pass keeps its own

    [ThreadStatic]
    static int delivering;

    /// <summary>Whether a handler runs on this thread: what happens now is a server's doing, not the player's.</summary>
    public static bool IsDelivering => delivering > 0;

    public event Action<Packet, Exception>? Failed;

    /// <summary>Makes the handler the owner of the opcode until the registration is disposed.</summary>
    public IDisposable On(ushort opcode, Action<Packet> handler)
    {
        ArgumentNullException.ThrowIfNull(handler);
        var registration = new Registration(this, opcode, handler);
        return owners.TryAdd(opcode, registration)
            ? registration
            : throw new InvalidOperationException($"0x{opcode:X4} already has a handler");
    }

    /// <summary>Lets the handler see every packet of the opcode, whoever owns it.</summary>
    /// <param name="early">Before all who don't ask for that.</param>
    public IDisposable Observe(ushort opcode, Action<Packet> handler, bool early = false)
    {
        ArgumentNullException.ThrowIfNull(handler);
        var registration = new Registration(this, opcode, handler, early);
        var present = watchers.GetValueOrDefault(opcode, []);
        var place = early ? present.Length : present.Count(static other => !other.Early);
        watchers[opcode] = [.. present[..place], registration, .. present[place..]];
        return registration;
    }

    public bool Owns(ushort opcode) => owners.ContainsKey(opcode);

    /// <summary>Runs the owner of the packet's opcode; false when there is none.</summary>
    public bool Dispatch(Packet packet)
    {
        if (!owners.TryGetValue(packet.Opcode, out var owner))
            return false;
        Run(owner, packet);
        return true;
    }

    /// <summary>Runs the watchers, the newest first; each reads the packet from its start.</summary>
    public void Notify(Packet packet)
    {
        if (!watchers.TryGetValue(packet.Opcode, out var present))
            return;
        try
        {
            for (var i = present.Length - 1; i >= 0; i--)
                if (!present[i].Disposed)
                {
                    packet.SeekRead(0, SeekOrigin.Begin);
                    Run(present[i], packet);
                }
        }
        catch (Exception failure) // the packet cannot be rewound
        {
            Failed?.Invoke(packet, failure);
        }
    }

    public void Clear()
    {
        owners.Clear();
        watchers.Clear();
    }

    void Run(Registration registration, Packet packet)
    {
        delivering++;
        try
        {
            registration.Handler(packet);
        }
        catch (Exception failure)
        {
            Failed?.Invoke(packet, failure);
        }
        finally
        {
            delivering--;
        }
    }

    void Remove(Registration registration)
    {
        var opcode = registration.Opcode;
        if (owners.TryGetValue(opcode, out var owner) && owner == registration)
            owners.Remove(opcode);
        else if (watchers.TryGetValue(opcode, out var present) && present.Contains(registration))
            watchers[opcode] = [.. present.Where(other => other != registration)];
    }

    sealed class Registration(PacketRouter router, ushort opcode, Action<Packet> handler, bool early = false) : IDisposable
    {
        public bool Early => early;
        public ushort Opcode => opcode;
        public Action<Packet> Handler => handler;
        public bool Disposed { get; private set; }

        public void Dispose()
        {
            if (Disposed)
                return;
            Disposed = true;
            router.Remove(this);
        }
    }
}
