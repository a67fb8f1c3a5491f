using System.Diagnostics.CodeAnalysis;
using KestravaSecurityApi;

namespace ZyrMobile.Net;

// The character lobby on the agent connection: one request at a time. Screens poll the tasks, so whatever is wrong,
// a bad name included, fails the task and not the call.
public sealed partial class ZyrLogin
{
    public async Task<CharacterListResult> RefreshCharactersAsync()
    {
        var answer = await CharacterActionAsync(LobbyProtocol.List(), LobbyProtocol.ActionList);
        if (!answer.Success)
        {
            throw new ZyrLoginException($"Character list refused (code 0x{answer.ErrorCode:X}, {answer.TrailingBytes} more bytes)")
            {
                Refused = true,
                ErrorCode = answer.ErrorCode,
            };
        }
        return Characters = new(answer);
    }

    /// <param name="chest">This and the other items are reference ids, 0 for none.</param>
    /// <param name="loadList">Fetch the characters anew; a failure of that fails the whole.</param>
    public async Task<LobbyActionResult> CreateCharacterAsync(
        string name, uint refObjId, byte scale, uint chest, uint legs, uint boots, uint weapon, bool loadList)
    {
        var answer = await CharacterActionAsync(
            LobbyProtocol.Create(name, refObjId, scale, chest, legs, boots, weapon), LobbyProtocol.ActionCreate);
        if (answer.Success && loadList)
            await RefreshCharactersAsync();
        return answer;
    }

    public async Task<LobbyActionResult> CheckNameAsync(string name) =>
        await CharacterActionAsync(LobbyProtocol.CheckName(name), LobbyProtocol.ActionCheckName);

    public async Task<LobbyActionResult> DeleteCharacterAsync(string name) =>
        await ChangeCharacterAsync(LobbyProtocol.Delete(name), LobbyProtocol.ActionDelete);

    public async Task<LobbyActionResult> RestoreCharacterAsync(string name) =>
        await ChangeCharacterAsync(LobbyProtocol.Restore(name), LobbyProtocol.ActionRestore);

    /// <summary>Sends a rename that the merged server asks for.</summary>
    public Task<RenameAnswer> UnityRenameAsync(Packet request, byte action) => OnAgent(async open =>
    {
        var wait = StartRequest(open, request, "No answer to the rename");
        var packet = await NextAnswer(open, wait, LobbyUnity.RenameResponse, action);
        return LobbyUnity.TryReadRenameAnswer(packet, out var answer) ? answer : throw Unreadable(answer.Malformed, packet);
    });

    /// <summary>Takes what the server sent into the lobby, unless a request is waiting for its answer.</summary>
    public void PumpLobby()
    {
        if (agent is { IsConnected: true } open && !LobbyBusy && !agentHeld)
            KeepPushes(open, MaxPumpedPackets);
    }

    public bool TryTakePush([NotNullWhen(true)] out LobbyPush? push) => pushes.TryDequeue(out push);

    /// <summary>Queues the packet if the lobby acts on it; the oldest go first when there are too many.</summary>
    public void KeepPush(Packet packet)
    {
        var bytes = packet.GetBytes();
        if (!LobbyUnity.IsPush(packet.Opcode, bytes))
            return;
        pushes.Enqueue(new(packet.Opcode, bytes));
        while (pushes.Count > MaxPushes)
            pushes.TryDequeue(out _);
    }

    Task<LobbyActionResult> CharacterActionAsync(Packet request, byte action) => OnAgent(async open =>
    {
        var wait = StartRequest(open, request, "No answer to the character action");
        var packet = await NextAnswer(open, wait, AgentProtocol.CharacterActionResponse, action);
        return LobbyProtocol.TryRead(packet, out var answer, clientConfig?.EnableCharacterInfoStyle ?? false)
            ? answer
            : throw Unreadable(answer.Malformed, packet);
    });

    /// <summary>Deletes or restores; the change stands even if the list cannot be fetched anew.</summary>
    async Task<LobbyActionResult> ChangeCharacterAsync(Packet request, byte action)
    {
        var answer = await CharacterActionAsync(request, action);
        if (!answer.Success)
            return answer;
        try
        {
            await RefreshCharactersAsync();
        }
        catch (Exception failure) when (failure is not OutOfMemoryException)
        {
            answer.ListFailure = failure;
        }
        return answer;
    }

    async Task<T> OnAgent<T>(Func<ZyrConnection, Task<T>> exchange)
    {
        if (agent is not { IsConnected: true } open)
            throw new ZyrLoginException("Not connected to the agent server");
        if (Interlocked.Exchange(ref lobbyBusy, 1) != 0)
            throw new InvalidOperationException("A character action is already waiting");
        try
        {
            return await exchange(open);
        }
        finally
        {
            Volatile.Write(ref lobbyBusy, 0);
        }
    }

    Wait StartRequest(ZyrConnection open, Packet request, string whenLate)
    {
        KeepPushes(open, MaxDrainedPackets);
        Send(open, request);
        open.ExpectReply();
        return new(Timeout, whenLate);
    }

    /// <summary>The answer that repeats the action; others are pushes or came too late.</summary>
    async Task<Packet> NextAnswer(ZyrConnection open, Wait wait, ushort opcode, byte action)
    {
        while (true)
        {
            var packet = await wait.Next(open, opcode);
            if (packet.GetBytes() is not [var first, ..] || first == action)
                return packet;
            KeepPush(packet);
        }
    }

    void KeepPushes(ZyrConnection open, int most)
    {
        while (most-- > 0 && open.TryReceive(out var packet))
            KeepPush(packet);
    }

    static ZyrLoginException Unreadable(string? reason, Packet packet) =>
        new($"The server sent an unreadable answer ({reason}): {Hex(packet.GetBytes(), MaxLoggedBytes)}") { Unreadable = true };

    static string Hex(byte[] bytes, int most)
    {
        var shown = BitConverter.ToString(bytes, 0, Math.Min(bytes.Length, most)).Replace('-', ' ');
        return bytes.Length > most ? $"{shown} \u2026(+{bytes.Length - most})" : shown;
    }
}
