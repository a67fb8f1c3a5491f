namespace ZyrMobile.Client;

/// <summary>One region of the service and the gateways that serve it.</summary>
public sealed class Division
{
    public string Name { get; set; } = "";

    /// <summary>Host names or addresses, tried in this order.</summary>
    public List<string> Gateways { get; set; } = [];

    /// <summary>The region's own gateway port; 0 means the common one.</summary>
    public ushort Port { get; set; }

    /// <summary>Servers behind a relay are reached at the gateway's own host.</summary>
    public bool Relay { get; set; }
}
