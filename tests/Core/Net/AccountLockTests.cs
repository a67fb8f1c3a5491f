using static ZyrMobile.Net.AccountLockProtocol;

namespace ZyrMobile.Tests.Core.Net;

/// <summary>The second password of an account.</summary>
public sealed class AccountLockTests
{
    State state = State.Default;

    [Fact]
    public void TheServerTellsTheState()
    {
        Assert.Equal((Change.Forced, false), Receive(2, 1));
        Assert.Equal((Change.Locked, true), Receive(1, 1));
        Assert.Equal((false, true, (byte)1), (state.Forced, state.Locked, state.Reason));
        foreach (var (told, kept) in new (byte[], byte[])[] { ([4, 0], [4, 23]), ([15, 10], [10, 10]), ([6, 30], [6, 23]) })
        {
            Assert.Equal((Change.Full, false), Receive([0, 1, 0, 1, .. told]));
            Assert.Equal(new State(true, true, false, true, kept[0], kept[1], false, 1), state);
        }
        var before = state;
        foreach (var broken in new byte[][] { [], [0, 1, 1, 1, 6], [1], [2], [3, 1] })
            Assert.Equal((Change.None, false), Receive(broken));
        Assert.Equal(before, state);
    }

    [Theory]
    [InlineData("brook7", true, false)]
    [InlineData("123456", true, true)]
    [InlineData("12345", false, false)]
    [InlineData("1234567890123", false, false)]
    [InlineData("brook 7", false, false)]
    [InlineData("bröok7", false, false)]
    [InlineData("١٢٣٤٥٦", false, false)]
    [InlineData(null, false, false)]
    public void PasswordsHaveRules(string? password, bool valid, bool validAsDigits)
    {
        Assert.Equal((valid, validAsDigits), (IsValidPassword(password, state), IsValidPassword(password, state with { Numeric = true })));
        Assert.Equal(valid, Password(ActionCreate, password, state) != null);
    }

    [Fact]
    public void RequestsCarryThePasswordAndNoLogDoes()
    {
        Assert.Equal([0, 6, 0, (byte)'b', (byte)'r', (byte)'o', (byte)'o', (byte)'k', (byte)'7'], Password(ActionCreate, "brook7", state).Bytes());
        Assert.Equal([3, 6, 0, .. "123456"u8, 6, 0, .. "654321"u8], ChangePassword("123456", "654321", state).Bytes());
        Assert.Equal([2], Lock().Bytes());
        Assert.Null(Password(ActionLock, "brook7", state) ?? ChangePassword("123456", "1", state));
        Assert.True(Opcodes.IsSecret(RequestOpcode));
    }

    [Fact]
    public void TheWindowFollowsTheState()
    {
        Assert.Equal(Mode.Create, ModeFor(state, 1));
        state.Created = true;
        Assert.Equal([Mode.Idle, Mode.ChangeCurrent, Mode.ChangeNew], Enumerable.Range(0, 3).Select(step => ModeFor(state, step)));
        Assert.Equal(Mode.Unlock, ModeFor(state with { Locked = true }, 1));
    }

    (Change, bool) Receive(params byte[] payload) => (Read(Received.Of(StateOpcode, payload), ref state, out var wasForced), wasForced);
}
