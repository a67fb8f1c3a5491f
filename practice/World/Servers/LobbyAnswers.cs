/*
 * Takes a client from login through the character lobby into the world and out again. LogIn
 * attaches an account to the connection, the lobby handlers look characters up by name in that
 * account, and Enter sets the client's Character, which Leave clears only after a countdown. The
 * switches can force refusals, slow entries or an extra push, and are read anew for each request.
 * Leaving is cancelled by replacing or clearing a token on the client, not by stopping the timer.
 */
using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>The agent server up to the world: its own login, the character lobby, entering and leaving.</summary>
sealed class LobbyAnswers(PracticeServers servers) : ISubject
{
    /// <summary>
    /// Carries the answer to every lobby action as well as the list itself, so the action byte
    /// behind it tells the client which request is meant.
    /// </summary>
    const ushort ListOpcode = 0xB007;
    const byte Accepted = 1, Refused = 2;
    const byte Create = 1, List = 2, Delete = 3, CheckName = 4, Restore = 5, Relist = 6;
    const byte RenameCharacter = 1, RenameGuild = 2;
    const byte AskPasscode = 3;
    /// <summary>
    /// Two-byte codes go out low byte first: TooMany, 1029 or 0x0405, is sent as 05 04.
    /// </summary>
    const ushort TooMany = 1029, BadName = 1037, NameTaken = 1040, RenameTaken = 6, Unknown = 1033;
    const int MaxCharacters = 4;

    /// <summary>Arrows with which a new archer begins.</summary>
    const uint Quiver = 100;

    /// <summary>Longer than clients wait.</summary>
    static readonly TimeSpan slowEntry = TimeSpan.FromSeconds(33);

    /// <summary>
    /// Counts the entries of all clients together, and only while SlowEntries is above zero,
    /// because the condition in Enter stops before the increment otherwise.
    /// </summary>
    uint entries;

    ServerSwitches Switches => servers.Switches;

    public void AddTo(PacketServer server)
    {
        server.On(0x6103, LogIn);
        server.On(0x7007, Act);
        server.On(0x7450, Rename);
        server.On(0x74E8, TakePasscode);
        server.On(0x7001, Enter);
        server.On(0x7005, Leave);
        server.On(0x7006, (client, _) =>
        {
            // The countdown begun in Leave still fires, but no longer finds its own token here and
            // does nothing.
            client.Leaving = null;
            client.Send(0xB006, Accepted);
        });
    }

    void LogIn(ServerClient client, Packet request)
    {
        // Redeemed before the switch is looked at, so a forced refusal also hands in the number.
        var account = servers.Accounts.Redeem(request.ReadUInt32());
        var user = request.ReadAscii();
        if (Switches.AgentRefusal != 0)
            client.Send(0xA103, Refused, Switches.AgentRefusal);
        else if (account?.User != user)
            client.Send(0xA103, Refused, 1);
        else
        {
            client.Account = account;
            client.Send(0xA103, Accepted);
        }
    }

    void Act(ServerClient client, Packet request)
    {
        // Without a login there is no list to work on, and the request stays unanswered.
        if (client.Account is not { } account)
            return;
        var action = request.ReadUInt8();
        if (action == List && Switches.ListRefusal is not 0 and var refusal)
        {
            client.Send(ListOpcode, action, Refused, (byte)refusal, (byte)(refusal >> 8));
            return;
        }
        if (action == List)
        {
            client.Send(CharacterRecords.List(account));
            if (Switches.Pushes)
                Push(client);
            return;
        }

        // Only a list comes without a name; for the other actions it must be read here, before
        // CreateCharacter reads the fields that follow it.
        var name = request.ReadAscii();
        // Zero means success. A forced refusal keeps the switch expression from running, so
        // nothing is created or marked.
        var code = Switches.LobbyRefusal != 0 ? Switches.LobbyRefusal : action switch
        {
            Create => CreateCharacter(account, name, request),
            CheckName => CheckNewName(name),
            Delete => Reserve(account, name, DateTime.UtcNow),
            Restore => Reserve(account, name, null),
            _ => Unknown,
        };
        if (code == 0)
            client.Send(ListOpcode, action, Accepted);
        else
            client.Send(ListOpcode, action, Refused, (byte)code, (byte)(code >> 8));
    }

    /// <summary>
    /// Returns zero only after the character is in the account; both refusals come before anything
    /// is made.
    /// </summary>
    ushort CreateCharacter(PracticeAccount account, string name, Packet request)
    {
        if (CheckNewName(name) is var refusal and not 0)
            return refusal;
        if (account.Characters.Count >= MaxCharacters)
            return TooMany;
        // Arguments are evaluated from left to right, so their order here is the order of the
        // fields in the packet. Swapping two of them would misread the request.
        var made = servers.Accounts.NewCharacter(name, request.ReadUInt32(), request.ReadUInt8(), 1, Chosen(), Chosen(), Chosen(), Chosen());
        // The player saw his character with it.
        if (made.Belongings.Places.TryGetValue(PracticeServers.SlotWeapon, out var weapon) && weapon.Item is Names.Objects.Sword or Names.Objects.WestSword)
            made.Belongings.Put(PracticeServers.SlotShield, new(weapon.Item == Names.Objects.Sword ? Names.Objects.Shield : Names.Objects.WestShield));
        else if (weapon.Item is Names.Objects.Bow or Names.Objects.WestBow)
            made.Belongings.Put(InventoryProtocol.AmmoSlot, new(weapon.Item == Names.Objects.Bow ? Names.Objects.Arrows : Names.Objects.Bolts, Quiver));
        // Quick places are filled from belongings and skills, so the shield or ammunition and the
        // skills have to be there first.
        Apprentice.Teach(made);
        made.QuickPlaces.Fill(made.Belongings, made.Skills);
        account.Characters.Add(made);
        return 0;

        // Ids below Homemade pass unchanged, and higher ones are brought under it: Homemade + 7
        // becomes 7.
        uint Chosen() => request.ReadUInt32() % Names.Objects.Homemade;
    }

    /// <summary>
    /// The length is judged first, so a name that is both badly sized and taken gives BadName.
    /// </summary>
    ushort CheckNewName(string name) => !LobbyProtocol.CheckNameLength(name, out _) ? BadName : servers.Accounts.IsNameTaken(name) ? NameTaken : (ushort)0;

    /// <summary>
    /// Serves both directions: Delete passes the present time and Restore passes null. The
    /// character itself stays in the account's list here.
    /// </summary>
    static ushort Reserve(PracticeAccount account, string name, DateTime? deletedAt)
    {
        if (Find(account, name) is not { } character)
            return Unknown;
        character.DeletedAt = deletedAt;
        return 0;
    }

    // An account notice with points that are left, and the request to list anew.
    void Push(ServerClient client)
    {
        // Cleared at once, so setting the switch gives one push, to whichever client lists its
        // characters next.
        Switches.Pushes = false;
        client.Send(0x6902, 0, 3, 250, 0, 0, 0);
        client.Send(ListOpcode, Relist, Accepted, 0, 0);
    }

    void Rename(ServerClient client, Packet request)
    {
        const ushort opcode = 0xB450;
        var action = request.ReadUInt8();
        var name = request.ReadAscii();
        // Other actions carry no second name. They test the first one, which makes them a plain
        // question whether a name is taken.
        var newName = action is RenameCharacter or RenameGuild ? request.ReadAscii() : name;
        var character = client.Account is { } account ? Find(account, name) : null;
        if (servers.Accounts.IsNameTaken(newName))
            client.Send(opcode, action, Refused, (byte)RenameTaken, 0);
        else
        {
            if (action == RenameCharacter && character is not null)
                character.Name = newName;
            // The guild's new name is not stored here; only the character's mark that a guild
            // awaits renaming goes.
            if (action == RenameGuild && character is not null)
                character.GuildToRename = null;
            client.Send(opcode, action, Accepted);
        }
    }

    static void TakePasscode(ServerClient client, Packet request)
    {
        if (client.Account is not { } account)
            return;
        // A body of exactly one byte asks which window to open, to create or to change a passcode.
        // Anything else is taken as input for Passcodes.Answer.
        if (request.GetBytes() is [AskPasscode])
            client.Send(Passcodes.Opcode, Passcodes.Window, account.Passcode is null ? Passcodes.ModeCreate : Passcodes.ModeChange);
        else
            client.Send(Passcodes.Opcode, Passcodes.Answer(account, request));
    }

    void Enter(ServerClient client, Packet request)
    {
        const ushort opcode = 0xB001;
        var character = client.Account is { } account ? Find(account, request.ReadAscii()) : null;
        // A missing character outranks the switch, so from here on a code of zero also means that
        // character is not null.
        var code = character is null ? Unknown : Switches.EntryRefusal;
        if (code != 0)
        {
            client.Send(opcode, Refused, (byte)code, (byte)(code >> 8));
            return;
        }
        // Whoever comes back after a cut line takes his place from the connection that nobody has given up yet.
        foreach (var other in servers.Agent.Clients)
            if (other != client && other.Character == character)
                servers.Agent.Drop(other);
        servers.Stalls.Return(character!);
        client.Character = character;
        // What would have ended by itself ended with the last line.
        (character!.Rages, character.IsPoisoned) = (false, false);
        character.Belongings.Sold.Clear();
        if (Switches.Belts)
            character.AutoPotion = character.QuickPlaces.LayBelts(character.Belongings);
        client.Send(opcode, Accepted);
        // With SlowEntries 3 and Seed 1, entries 2, 5 and 8 are slow, since 2 + 1 divides by 3.
        // The acceptance has already gone out; only the world is late.
        if (Switches.SlowEntries > 0 && (++entries + Switches.Seed) % Switches.SlowEntries == 0)
            servers.Agent.After(slowEntry, client, Show);
        else
            Show();

        void Show()
        {
            CharacterRecords.SendWorld(client, character!);
            servers.Fortresses.Tell(client, character!);
        }
    }

    void Leave(ServerClient client, Packet request)
    {
        if (Switches.LeaveRefusal != 0)
        {
            client.Send(0xB005, Refused, (byte)Switches.LeaveRefusal, (byte)(Switches.LeaveRefusal >> 8));
            return;
        }
        // A fresh object marks this request. Asking again replaces it, so only the latest
        // countdown can take him out of the world.
        var leaving = client.Leaving = new object();
        client.Send(0xB005, Accepted, Switches.LeaveSeconds, request.ReadUInt8());
        servers.Agent.After(TimeSpan.FromSeconds(Switches.LeaveSeconds), client, () =>
        {
            if (client.Leaving != leaving)
                return; // thought better of it
            // Until this moment he keeps his character, and a cancelled leave needs nothing
            // restored.
            client.Character = null;
            client.Sees = null;
            servers.Village.Look();
            client.Send(0x300A);
        });
    }

    /// <summary>
    /// Compares names exactly, with upper and lower case distinct, and gives null when none fits.
    /// </summary>
    static PracticeCharacter? Find(PracticeAccount account, string name) => account.Characters.Find(character => character.Name == name);
}
