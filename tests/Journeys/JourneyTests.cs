using ZyrMobile.Practice.Play;

namespace ZyrMobile.Tests.Journeys;

public sealed class JourneyTests
{
    // Whoever takes minutes would end alone if he began last.
    public static TheoryData<string> Names => [.. Named<Journey>.All.OrderByDescending(static journey => journey.IsLong).Select(static journey => journey.Name)];

    [Theory]
    [MemberData(nameof(Names))]
    public Task Arrives(string journey) => PlayProgram.InTurn(async () =>
    {
        var (code, said) = await PlayProgram.Play(journey, journey);
        Assert.True(code == 0, said);
    });
}
