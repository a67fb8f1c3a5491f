using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Requests to the gateway server and its answers.</summary>
public static class GatewayProtocol
{
    public const ushort PatchRequest = 0x6100, PatchResponse = 0xA100;
    public const ushort ShardListRequest = 0x6101, ShardListResponse = 0xA101;
    public const ushort LoginRequest = 0x6102, LoginResponse = 0xA102;
    public const ushort NoticeRequest = 0x6104, NoticeResponse = 0xA104;
    public const string ClientModule = ClientIdentification.ClientName;

    const byte Accepted = 1;

    public static Packet Patch(byte locale, uint clientVersion)
    {
        var packet = new Packet(PatchRequest, encrypted: true);
        packet.WriteUInt8(locale);
        packet.WriteAscii(ClientModule);
        packet.WriteUInt32(clientVersion);
        return packet;
    }

    public static Packet ShardList() => new(ShardListRequest, encrypted: true);

    public static Packet Login(byte locale, string user, string password, ushort shardId)
    {
        var packet = new Packet(LoginRequest, encrypted: true);
        packet.WriteUInt8(locale);
        packet.WriteAscii(user);
        packet.WriteAscii(password);
        packet.WriteUInt16(shardId);
        return packet;
    }

    public static Packet Notices(byte locale)
    {
        var packet = new Packet(NoticeRequest);
        packet.WriteUInt8(locale);
        return packet;
    }

    public static PatchResult ReadPatch(Packet packet)
    {
        var result = new PatchResult { Success = packet.ReadUInt8() == Accepted };
        if (result.Success)
            return result;
        result.ErrorCode = packet.ReadUInt8();
        if (result.ErrorCode != PatchResult.UpdateNeeded)
            return result;
        try
        {
            result.Update = PatchProtocol.ReadUpdate(packet);
        }
        catch (InvalidDataException failure)
        {
            result.UpdateError = failure.Message;
        }
        return result;
    }

    public static ShardListResult ReadShardList(Packet packet)
    {
        var result = new ShardListResult();
        while (packet.ReadUInt8() == 1)
            result.Farms.Add(new() { Id = packet.ReadUInt8(), Name = packet.ReadAscii() });
        while (packet.ReadUInt8() == 1)
        {
            var id = packet.ReadUInt16();
            var name = Shard.TakeTag(packet.ReadAscii(), out var tagged);
            result.Shards.Add(new()
            {
                Id = id,
                Name = name ?? "",
                Tagged = tagged,
                Online = packet.ReadUInt16(),
                Capacity = packet.ReadUInt16(),
                IsOperating = packet.ReadUInt8() == 1,
                FarmId = packet.ReadUInt8(),
            });
        }
        result.TrailingBytes = packet.RemainingRead();
        return result;
    }

    /// <summary>What a refusal carries beyond its code may be missing.</summary>
    public static LoginResult ReadLogin(Packet packet)
    {
        var result = new LoginResult { Success = packet.ReadUInt8() == Accepted };
        if (result.Success)
        {
            result.Token = packet.ReadUInt32();
            result.AgentHost = packet.ReadAscii();
            result.AgentPort = packet.ReadUInt16();
            return result;
        }
        result.ErrorCode = packet.ReadUInt8();
        if (result.ErrorCode == (byte)LoginRefusal.WrongPassword && packet.RemainingRead() >= 2 * sizeof(uint))
        {
            result.MaxAttempts = packet.ReadUInt32();
            result.FailedAttempts = packet.ReadUInt32();
        }
        else if (result.ErrorCode == (byte)LoginRefusal.Blocked && packet.RemainingRead() >= 1)
        {
            result.BlockKind = packet.ReadUInt8();
            if (result.BlockKind == (byte)BlockKind.WithReason && packet.RemainingRead() >= sizeof(ushort))
            {
                result.BlockReason = packet.ReadAscii();
                if (packet.RemainingRead() >= LoginBlock.EndBytes)
                    result.BlockEnd = ReadTime(packet);
            }
        }
        return result;
    }

    public static List<Notice> ReadNotices(Packet packet)
    {
        var notices = new List<Notice>();
        for (int left = packet.ReadUInt8(); left > 0; left--)
        {
            var subject = packet.ReadAscii();
            var body = packet.ReadAscii();
            notices.Add(new(subject, body, LoginBlock.TimeOf(ReadTime(packet)) ?? DateTime.MinValue));
        }
        return notices;
    }

    /// <summary>Year, month, day, hour, minute and second; the fraction that follows is not used.</summary>
    static ushort[] ReadTime(Packet packet)
    {
        var time = packet.ReadUInt16Array(6);
        packet.ReadUInt32();
        return time;
    }
}
