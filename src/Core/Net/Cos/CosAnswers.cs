namespace ZyrMobile.Net;

/// <param name="ErrorCode">0 when the server names none.</param>
/// <param name="Command">What the pet was told, see <see cref="CosProtocol"/>.</param>
/// <param name="ItemUid">What it was sent to pick up.</param>
public readonly record struct CosCommandResult(bool Success, ushort ErrorCode, byte Command, uint CosUid, uint ItemUid);

/// <summary>Somebody mounted or dismounted.</summary>
public readonly record struct CosRideResult(bool Success, ushort ErrorCode, uint RiderUid, bool Mounted, uint CosUid);

public readonly record struct CosSettingsResult(bool Success, ushort ErrorCode, uint CosUid, byte Type, uint Value);
