/*
 * Takes the chosen character into the world over the agent connection. EnterWorldAsync sends the
 * choice, lets RequireEntry check the answer, receives the character's data and has Read turn it
 * into a MyCharacter. While agentHeld is set, PumpLobby leaves the connection's packets alone, so
 * it is set before the first send.
 */
using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

// Entering the world: from here on it takes the agent's packets itself.
public sealed partial class ZyrLogin
{
    /// <summary>For the way from the characters into the world.</summary>
    static readonly TimeSpan EntryTimeout = TimeSpan.FromSeconds(30);

    /// <summary>Selects a character and reads what the server tells of it.</summary>
    public async Task<MyCharacter> EnterWorldAsync(string name, GameData data)
    {
        var open = agent ?? throw new ZyrLoginException("Not connected to the agent server");
        agentHeld = true;
        try
        {
            open.Send(WorldProtocol.SelectCharacter(name));
            open.ExpectReply();
            RequireEntry(await open.ReceiveAsync(WorldProtocol.SelectCharacterResponse, EntryTimeout));
            var block = new Packet(WorldProtocol.CharacterData, encrypted: false, massive: false,
                await WorldProtocol.ReceiveCharacterData(open, EntryTimeout));
            block.Lock();
            return Read(block, data, name);
        }
        catch
        {
            // Only a failure gives the packets back to the lobby; after a success the flag stays
            // set until UseAgent clears it.
            agentHeld = false;
            throw;
        }
    }

    static MyCharacter Read(Packet block, GameData data, string name)
    {
        try
        {
            return CharacterDataReader.Read(block, data, name);
        }
        catch (Exception failure) when (failure is FormatException or EndOfStreamException)
        {
            // GetBaseException looks at the innermost cause, so an UnknownItemException wrapped in
            // a FormatException sets HasOldFiles too.
            throw new ZyrLoginException($"The character's data can't be read: {failure.Message}")
            {
                Unreadable = true,
                HasOldFiles = failure.GetBaseException() is UnknownItemException,
            };
        }
    }

    static void RequireEntry(Packet answer)
    {
        if (answer.RemainingRead() == 0)
            throw new ZyrLoginException("Entering the world failed (empty answer)");
        if (answer.ReadUInt8() == AgentProtocol.Accepted)
            return;
        // A refusal with fewer than two bytes left counts as code 0 instead of reading past its
        // end.
        var code = answer.RemainingRead() >= sizeof(ushort) ? answer.ReadUInt16() : (ushort)0;
        throw new ZyrLoginException($"Entering the world failed (code {code})") { ErrorCode = code };
    }
}
