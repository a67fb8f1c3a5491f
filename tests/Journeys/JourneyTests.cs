using ZyrMobile.Practice.Play;

namespace ZyrMobile.Tests.Journeys;

public sealed class JourneyTests
{
    public static TheoryData<string> Names => [.. Named<Journey>.All.Select(static journey => journey.Name)];

    [Theory]
    [MemberData(nameof(Names))]
    public Task Arrives(string journey) => PlayProgram.InTurn(journey, async () =>
    {
        var (code, said) = await PlayProgram.Play(journey, journey);
        Assert.True(code == 0, said);
    });
}
