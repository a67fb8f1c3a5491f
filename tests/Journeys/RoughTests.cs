namespace ZyrMobile.Tests.Journeys;

/// <summary>Random play among people who come and go, on a slow line: whatever the player presses hits whom and what he meant.</summary>
public sealed class RoughTests
{
    [Fact]
    public Task NobodyIsTakenForAnother() => PlayProgram.InTurn(async () =>
    {
        var (code, said) = await PlayProgram.Play("monkey", "monkey-rough", "--seed", "1", "--minutes", "15", "--servers", "Rough");
        Assert.True(code == 0, said);
        // Whoever knows nothing finds nothing.
        Assert.Contains("known and hit: Thing", said);
    });
}
