/*
 * Answers a client from its first question until it is let through to the agent server. The usual
 * way is the version check, the settings, the server list and the login; an image code or a
 * passcode may come between. LogIn keeps the account on the client, and the later handlers rely on
 * it. Decide has the last word on a login: it refuses, or it sends the number from Admit with the
 * address of the agent server. What happens on the way depends on the switches, which are read
 * anew at each request.
 */
using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>Version check, client settings, server list and account login.</summary>
sealed class GatewayAnswers(PracticeServers servers)
{
    const byte Accepted = 1, Refused = 2;
    const byte WrongPassword = (byte)LoginRefusal.WrongPassword, AccountBlocked = (byte)LoginRefusal.Blocked;
    const byte AlreadyConnected = (byte)LoginRefusal.AlreadyConnected, PasscodeWanted = 9, UpdateNeeded = 2;
    const byte FarmId = 1;
    const uint Attempts = 5;

    ServerSwitches Switches => servers.Switches;

    public void AddTo(PacketServer server)
    {
        server.On(0x6100, CheckVersion);
        server.On(0x1238, SendSettings);
        server.On(0x6101, ListServers);
        server.On(0x6102, LogIn);
        server.On(0x6323, TakeImageCode);
        // Clears the flag for which Decide answers AlreadyConnected, so that the next login gets
        // past that case. It needs an account, so LogIn must have come before.
        server.On(0x123A, (client, _) => client.Account!.StallRuns = false);
        server.On(0x123D, TakePasscode);
    }

    void CheckVersion(ServerClient client, Packet request)
    {
        // Two fields that play no part here are read only to reach the version behind them.
        request.ReadUInt8();
        request.ReadAscii();
        var version = request.ReadUInt32();
        // A refusal set by the switches goes first. Otherwise the client must be at least as new
        // as the update: with an update of version 12, a client of 11 is refused and one of 12
        // passes. Without an update the comparison with null is false and everyone passes.
        var refusal = Switches.VersionRefusal != 0 ? Switches.VersionRefusal : version < servers.Update?.Version ? UpdateNeeded : (byte)0;
        var answer = new Packet(0xA100);
        answer.WriteUInt8(refusal == 0 ? Accepted : Refused);
        if (refusal != 0)
            answer.WriteUInt8(refusal);
        // Only this refusal carries more behind its code. The switches may ask for it though there
        // is no update; then one is made up that is one version above the client's, so that it is
        // newer in any case.
        if (refusal == UpdateNeeded)
            WriteUpdate(answer, servers.Update ?? new() { Host = PacketServer.Host, Port = (ushort)servers.Agent.Port, Version = version + 1 });
        client.Send(answer);
    }

    static void WriteUpdate(Packet answer, PatchUpdate update)
    {
        answer.WriteAscii(update.Host);
        answer.WriteUInt16(update.Port);
        answer.WriteUInt32(update.Version);
        foreach (var file in update.Files)
        {
            // No count is sent. A 1 goes before each file and a single 0 closes the list, also
            // when there are no files.
            answer.WriteUInt8(1);
            answer.WriteUInt32(file.Id);
            answer.WriteAscii(file.Name);
            answer.WriteAscii(file.Path);
            answer.WriteUInt32(file.Size);
            answer.WriteUInt8(file.ToPk2 ? 1 : 0);
        }
        answer.WriteUInt8(0);
    }

    /// <summary>
    /// The switches write their keys into the ClientSettings that the servers share, and they do so
    /// before anything is sent, because the dictionary is cut into parts only once all keys are in
    /// it.
    /// </summary>
    void SendSettings(ServerClient client, Packet request)
    {
        if (Switches.ImageCode || Switches.JpegImageCode)
            servers.ClientSettings["CLIENT_DISABLE_CAPTCHA"] = "0";
        if (Switches.Passcode || Switches.NewPasscode)
            servers.ClientSettings["SECONDARY_PASSCODE_ENABLE"] = "1";
        if (Switches.Pack)
            PackAnswers.Set(servers.ClientSettings);
        if (Switches.OldWindows)
            foreach (var key in (string[])["CLIENT_OLD_ALCHEMY_WINDOW", "CLIENT_OLD_GUILD_WINDOW", "CLIENT_OLD_WORLDMAP_WINDOW", "CLIENT_OLD_EXCHANGE_WINDOW", "CLIENT_ENABLE_OLD_ZERKBAR", "CLIENT_ENABLE_OLD_MAINPOPUP"])
                servers.ClientSettings[key] = "1";
        if (Switches.Bot)
            foreach (var (key, value) in BotAnswers.Settings)
                servers.ClientSettings[key] = value;
        // Null and 0 both mean no limit of its own, and leave the key as it is.
        if (servers.Switches.MasteryLimit is > 0 and var limit)
            servers.ClientSettings["CH_MASTERY_MAX_LEVEL"] = $"{limit}";
        if (servers.Switches.AutoUp)
            servers.ClientSettings["CLIENT_USER_INTERFACE_AUTO_STATS"] = servers.ClientSettings["CLIENT_USER_INTERFACE_AUTO_MASTERY_SKILL"] = "1";
        // Gives two parts at most: 10 settings make parts of 6 and 4. The 1 that is added rounds
        // up, and keeps the size from being 0, which Chunk would not take.
        var parts = servers.ClientSettings.Chunk(servers.ClientSettings.Count / 2 + 1).ToArray();
        foreach (var (i, part) in parts.Index())
        {
            var answer = new Packet(0x1239);
            // Each packet says which part it is, counted from 0, and how many there are; then come
            // the number of its pairs and the pairs themselves.
            answer.WriteUInt8Array([(byte)i, (byte)parts.Length]);
            answer.WriteUInt16(part.Length);
            foreach (var (key, value) in part)
            {
                answer.WriteAscii(key);
                answer.WriteAscii(value);
            }
            client.Send(answer);
        }
        if (Switches.OldWays)
            client.Send(ShortSettings());
        if (Switches.Identifies)
            client.Send(0xAA4E, 0); // the word that the program is an honest one
    }

    /// <summary>A program may drink and hunt for players here, and what stalls sell is found from afar.</summary>
    static Packet ShortSettings()
    {
        const int drinks = 36, fights = 37, hunts = 38, looksAtOthers = 46, findsStalls = 51;

        // A switch is known only by its place in the array, so the length must stay above the
        // highest index, 51, and nothing may be put in between.
        var switches = new byte[52];
        foreach (var on in new[] { drinks, fights, hunts, looksAtOthers, findsStalls })
            switches[on] = 1;
        var settings = new Packet(0x1234);
        settings.WriteUInt8Array([.. switches, StallAnswers.NetworkFee, 0, 0, 0]);
        settings.WriteAscii(Names.Account.Server);
        settings.WriteAscii("");
        settings.WriteInt32Array<int>([330, 240]); // most levels of all masteries together, in the east and the west
        return settings;
    }

    void ListServers(ServerClient client, Packet request)
    {
        var answer = new Packet(0xA101);
        // In both lists a 1 announces an entry and a 0 ends the list, first for the farm and then
        // for its servers.
        answer.WriteUInt8Array([1, FarmId]);
        answer.WriteAscii(Names.Account.Farm);
        answer.WriteUInt8(0);
        // The servers get 64, 65 and 66 in the order of the array; changing the order changes
        // their ids.
        var id = 64;
        foreach (var (name, online, operating) in new[]
        {
            (Names.Account.Server, 120, true), (Names.Account.BusyServer, 940, true), (Names.Account.ClosedServer, 0, false),
        })
        {
            answer.WriteUInt8(1);
            answer.WriteUInt16(id++);
            answer.WriteAscii(name);
            answer.WriteUInt16(online);
            answer.WriteUInt16(1000); // there is room for so many
            answer.WriteUInt8(operating);
            answer.WriteUInt8(FarmId);
        }
        answer.WriteUInt8(0);
        client.Send(answer);
    }

    void LogIn(ServerClient client, Packet request)
    {
        request.ReadUInt8();
        // Kept on the client, because the packets with the image code and the passcode don't name
        // the account again.
        client.Account = servers.Accounts.Of(request.ReadAscii());
        // With an image code the decision waits until TakeImageCode has seen the right answer.
        if (Switches.ImageCode || Switches.JpegImageCode)
            client.Send(ImageCodes.Challenge(Switches.JpegImageCode));
        else
            Decide(client, client.Account);
    }

    void TakeImageCode(ServerClient client, Packet request)
    {
        // A code that comes before any login has no account to decide about and gets no answer.
        if (client.Account is not { } account)
            return;
        if (request.ReadAscii().Equals(Names.Account.ImageCode, StringComparison.OrdinalIgnoreCase))
        {
            client.Send(0xA323, Accepted);
            Decide(client, account);
            return;
        }
        // The count goes up first, so the first wrong code is already told as 1. It is the same
        // count that a wrong password raises in Decide. A new challenge follows, so that the
        // player can try again.
        client.Send(Counted(0xA323, [Refused], ++account.FailedPasswords));
        client.Send(ImageCodes.Challenge(Switches.JpegImageCode));
    }

    void Decide(ServerClient client, PracticeAccount account)
    {
        const ushort opcode = 0xA102;
        // The first case that fits answers, so the order matters. WrongPassword stands before the
        // other refusals of the switches because its packet also carries the counts of attempts.
        if (Switches.LoginRefusal == WrongPassword)
            client.Send(Counted(opcode, [Refused, WrongPassword], ++account.FailedPasswords));
        else if (Switches.LoginRefusal != 0)
            client.Send(opcode, Refused, Switches.LoginRefusal);
        else if (Switches.Blocked)
            client.Send(Blocked(opcode));
        else if (account.StallRuns)
        {
            client.Send(0xAAC1, 0);
            client.Send(opcode, Refused, AlreadyConnected);
        }
        else if ((Switches.Passcode || Switches.NewPasscode) && !account.Unlocked)
        {
            // The window is sent ahead of the refusal. An account without a passcode is asked to
            // make one, any other to enter its own. This case comes back at each login until the
            // account is Unlocked.
            client.Send(Passcodes.Opcode, Passcodes.Window, account.Passcode is null ? Passcodes.ModeCreate : Passcodes.ModeUnlock);
            client.Send(opcode, Refused, PasscodeWanted);
        }
        else
        {
            var answer = new Packet(opcode);
            answer.WriteUInt8(Accepted);
            // Admit is called only here, when no refusal is left, and its number goes out with the
            // host and port where the client goes on.
            answer.WriteUInt32(servers.Accounts.Admit(account));
            answer.WriteAscii(PacketServer.Host);
            answer.WriteUInt16(servers.Agent.Port);
            client.Send(answer);
        }
    }

    void TakePasscode(ServerClient client, Packet request)
    {
        if (client.Account is { } account)
            client.Send(Passcodes.Opcode, Passcodes.Answer(account, request));
    }

    /// <summary>
    /// Writes the result bytes as they are, then the attempts allowed, then those that failed. A
    /// third failure ends in 5 and 3.
    /// </summary>
    static Packet Counted(ushort opcode, ReadOnlySpan<byte> result, uint failed)
    {
        var answer = new Packet(opcode);
        answer.WriteUInt8Array(result);
        answer.WriteUInt32(Attempts);
        answer.WriteUInt32(failed);
        return answer;
    }

    static Packet Blocked(ushort opcode)
    {
        var answer = new Packet(opcode);
        answer.WriteUInt8Array([Refused, AccountBlocked, 1]);
        answer.WriteAscii("Took apples that were not ripe#https://example.com/apples");
        answer.WriteUInt16Array([2030, 1, 31, 12, 0, 0]);
        answer.WriteUInt32(0);
        return answer;
    }
}
