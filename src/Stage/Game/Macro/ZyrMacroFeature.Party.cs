/*
 * Finds the player a party by the auto party rules, and invites listed players who come into
 * sight. Packets, ticks and invitations go to autoPartyRunner together with a fresh View() and the
 * send delegate, and the runner decides. AttachParty puts AnswerInvitation in front of the answer
 * World had before, and DetachParty puts that one back. AutoParty is the copy being edited, while
 * the runner keeps the live one that is saved. OnSpawned works apart from the runner, by
 * party.Entries and invitedAt.
 */
using KestravaSecurityApi;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game.Macro;

// Finding a party, whether or not the bot fights.
public sealed partial class ZyrMacroFeature
{
    /// <summary>Seconds until the same player is invited again.</summary>
    const float InviteAgain = 10;
    const int MostInvited = 64;
    const string HuntingTitle = "For open hunting on the Kestrava!";

    readonly MacroAutoPartyRunner autoPartyRunner = new();
    /// <summary>
    /// One object for every View() call. Its contents change with the next call, so nobody should
    /// keep it.
    /// </summary>
    readonly MacroAutoPartyView autoPartyView = new();
    /// <summary>
    /// Holds the time until which a name is not invited again, not the time of the invitation.
    /// </summary>
    readonly MacroTimes<string> invitedAt = new(MostInvited);
    AutoPartySource? autoPartySource;
    /// <summary>
    /// The installed delegate is kept so that DetachParty can recognise it.
    /// </summary>
    Func<ServerQuestion, bool>? answerBefore, answer;

    /// <summary>The party, while its feature is there.</summary>
    public static IMacroPartyLink? PartyLink { get; set; }

    /// <summary>As the player is changing them.</summary>
    public MacroAutoPartySettings AutoParty { get; } = new();
    public MacroAutoPartySettings AutoPartyLive => autoPartyRunner.Live;

    /// <summary>0 when the server gives none.</summary>
    int ServerMaxLevel => Switches?.ServerMaxLevel ?? 0;

    void AttachParty()
    {
        ResetAutoParty();
        Observe(PartyProtocol.MatchDeleteResponse, _ => FormParty());
        Observe(PartyProtocol.Update, packet =>
        {
            // The first byte of the update decides whether a party is formed; an empty packet is
            // passed over.
            if (packet.RemainingRead() > 0 && MacroAutoPartyRunner.FormsAfterUpdate(packet.ReadUInt8()))
                FormParty();
        });
        Observe(PartyProtocol.MatchJoin, OnJoinRequest);
        (answerBefore, answer) = (World.PartyInvitationAnswer, AnswerInvitation);
        World.PartyInvitationAnswer = answer;
        Observe(MacroItemBuffs.Opcode, packet => ItemBuffs.Read(packet));
    }

    void DetachParty()
    {
        // Put back only while the bot's own answer is still in place, otherwise a later one would
        // be thrown out.
        if (answer != null && World.PartyInvitationAnswer == answer)
            World.PartyInvitationAnswer = answerBefore;
        (answer, answerBefore) = (null, null);
    }

    void ApplyAutoParty()
    {
        var saved = MacroAutoPartySettings.Parse(store.Get(MacroConfigType.AutoParty));
        // Normalized before it is copied, so the editor and the runner start from the same values
        // within the server's level limit.
        saved.Normalize(ServerMaxLevel);
        AutoParty.CopyFrom(saved);
        autoPartyRunner.Load(AutoParty, ServerMaxLevel);
        autoPartySource?.Reload();
    }

    void ResetAutoParty()
    {
        autoPartyRunner.Reset();
        AutoParty.CopyFrom(new());
        AutoParty.Normalize(ServerMaxLevel);
        // Objective 0 falls back to HuntingTitle, the others to an empty title.
        for (var i = 0; i < autoPartyView.DefaultTitles.Length; i++)
            autoPartyView.DefaultTitles[i] = DefaultTitle(i);
        autoPartySource?.Reload();
    }

    bool SaveAutoParty()
    {
        // Having nothing to save counts as success, so the caller sees no failure.
        if (!AutoPartyAllowed)
            return true;
        // Must come before the save, because the JSON is made from the live settings and not from
        // AutoParty.
        autoPartyRunner.Sync(AutoParty, ServerMaxLevel, View(), Now, send);
        return Save(MacroConfigType.AutoParty, autoPartyRunner.Live.ToJson());
    }

    string DefaultTitle(int objective) => World.Text(PartyMatchRules.DefaultTitleKey((byte)objective), objective == 0 ? HuntingTitle : "") ?? "";

    /// <summary>What is true now, for the rules.</summary>
    MacroAutoPartyView View()
    {
        var view = autoPartyView;
        (view.On, view.InGame) = (PartyLink != null && AutoPartyOn, World is { Me: not null } && World.Player.Lives());
        (view.Party, view.IAmMaster, view.MatchingId) = (PartyLink?.Party, PartyLink?.IAmLeader == true, PartyLink?.MatchingId ?? 0);
        // The list is reused, so players from the last look have to go first.
        view.Players.Clear();
        var everybody = World.Entities;
        for (var i = 0; i < everybody.Count; i++)
            if (IsOtherPlayer(everybody[i]))
                view.Players.Add(new(everybody[i].UniqueId, everybody[i].Name!));
        return view;
    }

    bool IsOtherPlayer(ZyrEntity entity) =>
        entity is { Gone: false, Kind: SpawnKind.Player, Name.Length: > 0 } && entity.UniqueId != World.Me?.UniqueId;

    void TickAutoParty()
    {
        if (AutoPartyOn)
            autoPartyRunner.Update(AutoParty, ServerMaxLevel, View(), Now, send);
    }

    void FormParty()
    {
        if (AutoPartyOn)
            autoPartyRunner.FormParty(View(), Now, send);
    }

    void OnJoinRequest(Packet packet)
    {
        if (!AutoPartyOn)
            return;
        string name;
        try
        {
            name = MacroAutoPartyRunner.JoinerName(packet);
        }
        catch (Exception unreadable) when (unreadable is FormatException or EndOfStreamException)
        {
            // A request whose name cannot be read is dropped without an answer.
            return;
        }
        if (autoPartyRunner.ShouldAcceptJoin(AutoParty, ServerMaxLevel, View(), Now, send, name))
            PartyLink?.ConfirmJoinRequest();
    }

    bool AnswerInvitation(ServerQuestion question)
    {
        // What the rules do not accept goes to the earlier answer. Without one the result is
        // false, meaning not answered here.
        if (!AutoPartyOn || !autoPartyRunner.ShouldAccept(AutoParty, ServerMaxLevel, View(), Now, send, question.FromUid, question.PartySettings))
            return answerBefore?.Invoke(question) == true;
        World.Send(PartyProtocol.AnswerParty(question.Type, accept: true));
        return true;
    }

    /// <summary>Whoever is to be strengthened is invited as soon as he comes into sight.</summary>
    void OnSpawned(ZyrEntity entity)
    {
        if (!HuntOn || !IsOtherPlayer(entity) || !World.MayInvite || World.IsPartyMember(entity.Name))
            return;
        foreach (var entry in party.Entries)
            if (entry.AutoInvite && entry.Name == entity.Name)
            {
                // Invited at 100, the player is passed over at 105 and invited again at 111. The
                // search ends at his entry either way.
                if (!invitedAt.Ahead(entry.Name, Now))
                {
                    invitedAt.Set(entry.Name, Now + InviteAgain);
                    World.InviteToParty(entity.UniqueId);
                }
                return;
            }
    }

    IEnumerable<string> PlayersInView()
    {
        // Runs lazily: the entities are read while the caller enumerates, not when the method is
        // called.
        foreach (var entity in World.Entities)
            if (IsOtherPlayer(entity))
                yield return entity.Name!;
    }

    sealed class AutoPartySource(ZyrMacroFeature bot) : IMacroAutoPartySource
    {
        public event Action? Reloaded;

        public MacroAutoPartySettings Settings => bot.AutoParty;
        public int ServerMaxLevel => bot.ServerMaxLevel;
        public IReadOnlyList<string> DefaultTitles => bot.autoPartyView.DefaultTitles;
        public IEnumerable<string> PlayersInView() => bot.PlayersInView();
        public void Line(string text) => bot.Line(text, ErrorColour);
        /// <summary>
        /// Without a subscriber an empty action is run.
        /// </summary>
        public void Reload() => Run(Reloaded ?? (static () => { }), "showing the auto party");
    }
}
