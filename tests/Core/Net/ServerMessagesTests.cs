/*
 * Checks how a refusal code becomes a text for the player. Type, code and the state of the game
 * give the display and the text key; Message looks the key up, fills or removes placeholders and
 * gives null when there is nothing to say. It also raises Refused, whether or not a text results.
 */
using System.Collections.Concurrent;

namespace ZyrMobile.Tests.Core.Net;

public sealed class ServerMessagesTests
{
    /// <summary>
    /// The displays are flags, so Both asks for the system line and the warning together.
    /// </summary>
    const MessageDisplay None = MessageDisplay.None, Line = MessageDisplay.SystemLine, Warning = MessageDisplay.Warning, Both = Line | Warning;

    [Theory]
    [InlineData(ServerMessages.Item, 6151, MessageState.None, Line, "UIIT_MSG_STRGERR_INVENTORY_FULL")]
    [InlineData(ServerMessages.Item, 6151, MessageState.ItemMallOpen, Both, "UIIT_MSG_STRGERR_INVENTORY_FULL")]
    [InlineData(ServerMessages.Item, 6194, MessageState.European, Both, "UIIT_MSG_STRGERR_EU_CANT_MIX_EXCLUSIVE_ARMOR_TYPE")]
    [InlineData(ServerMessages.Item, 6257, MessageState.None, Warning, "UIIT_MSG_CANNOT_BE_USED_ITEM_CART")]
    [InlineData(ServerMessages.Skill, 12302, MessageState.European, Warning, "UIIT_SKILL_USE_FAIL_RUNOUT_AMMO_VOLT")]
    [InlineData(ServerMessages.Skill, 12311, MessageState.None, Line, "UIIT_MSG_SKILL_USE_FAIL_TARGET_LEVEL_TOO_LOW_TO_PK")]
    [InlineData(ServerMessages.Skill, 12311, MessageState.ShardPkProhibited, Line, "UIIT_MSG_SKILL_USE_FAIL_PK_PROHIBITED_IN_THIS_SERVER")]
    [InlineData(ServerMessages.Skill, 12320, MessageState.FortressWar | MessageState.European, Both, "UIIT_MSG_SKILL_USE_FAIL_CANT_ATTACK_FORTRESS")]
    [InlineData(ServerMessages.Skill, 12293, MessageState.None, None, "UIIT_SKILL_USE_FAIL_TIMEDELAY_COOL_TIME")]
    [InlineData(ServerMessages.Letter, 25621, MessageState.None, None, "")]
    [InlineData(ServerMessages.Party, 11271, MessageState.None, Both, "UIIT_MSG_PARTYERR_OUT_OF_LEVEL")]
    [InlineData(ServerMessages.Academy, 0x6811, MessageState.None, Line, "UIIT_MSG_TC_ERROR_INVITE_REJECTION")]
    [InlineData(ServerMessages.Guild, 1, MessageState.None, None, null)]
    [InlineData(99, 3, MessageState.None, None, null)]
    public void TheMomentDecidesWhatIsSaidAndWhere(int type, ushort code, MessageState state, MessageDisplay display, string? key)
    {
        Assert.Equal((display, key), (ServerMessages.Display(type, code, state), ServerMessages.Key(type, code, state)));
        // The lookup returns the key itself, so the result shows which key was asked for; without
        // a display there is no text.
        Assert.Equal(display == None ? null : key, ServerMessages.Message(type, code, static key => key, state));
    }

    [Theory]
    [InlineData(ServerMessages.Cos, 17416, "Within %d steps of %d  carts ", "Within 100 steps of carts")]
    [InlineData(ServerMessages.Guild, 19550, "At most %s gold,  %d", "At most 500,000,000 gold,")]
    [InlineData(ServerMessages.Item, 6160, "[%s] needs level %d, and 50% more", "[] needs level , and 50% more")]
    [InlineData(ServerMessages.Item, 6160, " %d ", null)]
    [InlineData(ServerMessages.Item, 6160, null, null)]
    public void NoPlaceHolderReachesThePlayer(int type, ushort code, string? text, string? told) =>
        Assert.Equal(told, ServerMessages.Message(type, code, _ => text));

    [Fact]
    public void EveryRefusalIsHeardOfAlsoWhenAListenerFails()
    {
        // Refused is static, so tests running in parallel may raise it on other threads: hence the
        // concurrent queue, and Contains instead of an exact list.
        var heard = new ConcurrentQueue<(int, ushort)>();
        // The failing listener goes first, since an ordinary event call would stop there and never
        // reach Hears.
        ServerMessages.Refused += Fails;
        ServerMessages.Refused += Hears;
        try
        {
            // Even an unknown type without a lookup is reported.
            Assert.Null(ServerMessages.Message(99, 5, null));
            Assert.Equal("full", ServerMessages.Message(ServerMessages.Item, 6151, static _ => "full"));
        }
        finally
        {
            // A listener left on the static event would go on failing in other tests.
            ServerMessages.Refused -= Fails;
            ServerMessages.Refused -= Hears;
        }
        Assert.Contains((99, (ushort)5), heard);
        Assert.Contains((ServerMessages.Item, (ushort)6151), heard);

        static void Fails(int type, ushort code) => throw new InvalidOperationException();
        void Hears(int type, ushort code) => heard.Enqueue((type, code));
    }
}
