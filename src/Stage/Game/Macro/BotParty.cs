using KestravaSecurityApi;
using ZyrMobile.Stage.World;
using static ZyrMobile.Stage.Game.Macro.ZyrMacroFeature;

namespace ZyrMobile.Stage.Game.Macro;

/// <summary>Finds a party, whether or not the bot fights, and invites those whom it is to strengthen.</summary>
sealed class BotParty : BotPart, IMacroAutoPartySource
{
    /// <summary>Seconds that the server may take to list the party after a teleport; later there is none any more.</summary>
    const float ListWait = 10;
    const int MostInvited = 64;
    const string HuntingTitle = "For open hunting on the Kestrava!";

    readonly BotLines lines;
    readonly BotSkillLists lists;
    readonly Func<bool> isOn;
    readonly Action<Packet> send;
    readonly MacroAutoPartyRunner runner = new();
    readonly MacroAutoPartyView view = new();
    readonly MacroTimes<string> invitedAt = new(MostInvited);
    float listedAt = LongAgo;

    /// <param name="isOn">The server allows it, and the settings are there.</param>
    public BotParty(BotContext bot, BotLines lines, BotSkillLists lists, Func<bool> isOn) : base(bot) =>
        (this.lines, this.lists, this.isOn, send) = (lines, lists, isOn, packet => World.Send(packet));

    public event Action? Reloaded;

    /// <summary>After a teleport the server lists the members anew. Until then there seems to be no party.</summary>
    bool IsPartyAwaited => IsUnlisted && Now - listedAt < ListWait;
    static bool IsUnlisted => PartyLink?.Party is { Exists: false, MyMemberId: not 0 };

    /// <summary>As the player is changing them.</summary>
    public MacroAutoPartySettings Settings { get; } = new();
    public MacroAutoPartySettings Live => runner.Live;

    /// <summary>0 when the server gives none.</summary>
    public int ServerMaxLevel => World.ServerConfig?.ServerMaxLevel ?? 0;
    public IReadOnlyList<string> DefaultTitles => view.DefaultTitles;

    public void Load(string json)
    {
        var saved = MacroAutoPartySettings.Parse(json);
        saved.Normalize(ServerMaxLevel);
        Settings.CopyFrom(saved);
        runner.Load(Settings, ServerMaxLevel);
        Reloaded?.Invoke();
    }

    public void Reset()
    {
        runner.Reset();
        Settings.CopyFrom(new());
        Settings.Normalize(ServerMaxLevel);
        for (var i = 0; i < view.DefaultTitles.Length; i++)
            view.DefaultTitles[i] = World.Text(PartyMatchRules.DefaultTitleKey((byte)i), i == 0 ? HuntingTitle : "") ?? "";
        Reloaded?.Invoke();
    }

    /// <summary>Goes on with the settings as they are now.</summary>
    /// <returns>What to save.</returns>
    public string Apply()
    {
        runner.Sync(Settings, ServerMaxLevel, View(), Now, send);
        return runner.Live.ToJson();
    }

    public void Tick()
    {
        if (!IsUnlisted)
            listedAt = Now;
        if (isOn())
            runner.Update(Settings, ServerMaxLevel, View(), Now, send);
    }

    public void OnEntryDeleted(Packet packet) => FormParty();

    public void OnUpdate(Packet packet)
    {
        if (packet.RemainingRead() > 0 && MacroAutoPartyRunner.FormsAfterUpdate(packet.ReadUInt8()))
            FormParty();
    }

    public void OnJoinRequest(Packet packet)
    {
        if (!isOn())
            return;
        string name;
        try
        {
            name = MacroAutoPartyRunner.JoinerName(packet);
        }
        catch (Exception unreadable) when (unreadable is FormatException or EndOfStreamException)
        {
            return;
        }
        if (runner.ShouldAcceptJoin(Settings, ServerMaxLevel, View(), Now, send, name))
            PartyLink?.ConfirmJoinRequest();
    }

    /// <summary>True when it has accepted the invitation.</summary>
    public bool Accepts(ServerQuestion question)
    {
        if (!isOn() || !runner.ShouldAccept(Settings, ServerMaxLevel, View(), Now, send, question.FromUid, question.PartySettings))
            return false;
        World.Send(PartyProtocol.AnswerParty(question.Type, accept: true));
        return true;
    }

    /// <summary>Whoever is to be strengthened is invited as soon as he comes into sight.</summary>
    public void OnSpawned(ZyrEntity entity)
    {
        if (!Bot.HuntOn || IsPartyAwaited || !IsOtherPlayer(entity) || !World.MayInvite || World.IsPartyMember(entity.Name))
            return;
        foreach (var entry in lists.Party.Entries)
            if (entry.AutoInvite && entry.Name == entity.Name)
            {
                if (!invitedAt.Ahead(entry.Name, Now))
                {
                    invitedAt.Set(entry.Name, Now + MacroAutoParty.InviteAgain);
                    World.InviteToParty(entity.UniqueId);
                }
                return;
            }
    }

    public IEnumerable<string> PlayersInView()
    {
        foreach (var entity in World.Entities)
            // Where nobody is to know whom he meets, the player reads what he sees over their heads.
            if (IsOtherPlayer(entity) && entity.DisplayName is { Length: > 0 } name)
                yield return name;
    }

    public void Line(string text) => lines.Error(text);

    public override void LogOut()
    {
        invitedAt.Clear();
        Reset();
    }

    void FormParty()
    {
        if (isOn())
            runner.FormParty(View(), Now, send);
    }

    /// <summary>What is true now, for the rules.</summary>
    MacroAutoPartyView View()
    {
        (view.On, view.InGame) = (PartyLink != null && isOn(), World is { Me: not null } && World.Player.Lives() && !IsPartyAwaited);
        (view.Party, view.IAmMaster, view.MatchingId) = (PartyLink?.Party, PartyLink?.IAmLeader == true, PartyLink?.MatchingId ?? 0);
        view.Players.Clear();
        var everybody = World.Entities;
        for (var i = 0; i < everybody.Count; i++)
            if (IsOtherPlayer(everybody[i]))
                view.Players.Add(new(everybody[i].UniqueId, everybody[i].Name!));
        return view;
    }

    bool IsOtherPlayer(ZyrEntity entity) =>
        entity is { Gone: false, Kind: SpawnKind.Player, Name.Length: > 0 } && entity.UniqueId != World.Me?.UniqueId;
}
