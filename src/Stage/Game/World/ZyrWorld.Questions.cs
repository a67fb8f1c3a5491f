/*
 * Handles a question from another player that reaches the world itself. HasOwner is asked first,
 * so a type whose feature is running is left alone here. What remains is turned into a box for the
 * player, whose choice is sent from the box's callback, or is refused at once, or is only logged.
 */
using ZyrMobile.Stage.Game.Options;

namespace ZyrMobile.Stage.Game;

// What other players ask me.
public sealed partial class ZyrWorld
{
    /// <summary>Another player's question that no feature answers.</summary>
    void OnQuestion(ServerQuestion question)
    {
        const byte exchange = 1, guild = 5;
        const int guildBox = 15;

        if (HasOwner(question.Type))
            return;
        var asker = Find(question.FromUid);
        var name = asker?.DisplayName ?? "Someone";
        switch (question.Type)
        {
            case guild:
                // Brackets appear only for a guild name that is not empty: "Ann invites you to the
                // guild [Reds]", otherwise it ends at "guild".
                var named = asker?.GuildName is { Length: > 0 } its ? $" [{its}]" : "";
                messageBox?.AskNumbered(guildBox, null, $"{name} invites you to the guild{named}", "Join", "Decline",
                    yes => Send(GuildProtocol.AnswerInvite(yes)));
                break;
            // With exchange requests switched off, the refusal goes out without any box. This case
            // must stand before the plain exchange case, which would otherwise take it.
            case exchange when !ZyrOptions.Get(OptionSet.GameIndex.ExchangeRequest):
                Send(SimpleQuestionProtocol.Answer(false));
                break;
            case exchange:
                if (asker is not { Kind: SpawnKind.Player })
                    return;
                inviteBox?.AskTrade(name, yes => Send(SimpleQuestionProtocol.Answer(yes)));
                break;
            default:
                ZyrErrorLog.Refusal("question from " + name, question.Type);
                break;
        }
    }

    // Features answer these themselves as soon as they run.
    bool HasOwner(byte question) => question switch
    {
        2 or 3 => partyFeature != null,
        ResurrectProtocol.QuestionSkill or ResurrectProtocol.QuestionMutation => Feature<ZyrResurrectFeature>() != null,
        5 or 6 => Feature<ZyrGuildFeature>() != null,
        7 => Feature<ZyrInstanceEntryFeature>() != null,
        9 => Feature<ZyrAcademyFeature>() != null,
        10 => Feature<ZyrGuildWarFeature>() != null,
        _ => false,
    };
}
