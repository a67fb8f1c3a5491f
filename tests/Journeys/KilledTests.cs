namespace ZyrMobile.Tests.Journeys;

/// <summary>Games that are installed, updated or repaired while the program dies again and again.</summary>
public sealed class KilledTests
{
    [Theory]
    [InlineData("first-install", "half downloaded", "unpacking", "installed")]
    [InlineData("update", "one file updated", "half updated", "updated")]
    [InlineData("repair", "checking", "half repaired", "repaired")]
    public Task TheNextStartGoesOnWhereTheLastWasKilled(string journey, params string[] moments) => PlayProgram.InTurn(async () =>
    {
        var name = $"{journey}-killed";
        string[] options = ["--place", name], again = [];
        foreach (var moment in moments)
        {
            var (killed, last) = await PlayProgram.Play(journey, name, [.. options, .. again, "--die-at", moment]);
            Assert.True(killed != 0 && last.Contains($"  {moment}{Environment.NewLine}") && !last.Contains($"{journey}: lost"), last);
            again = ["--again"];
        }
        var (code, said) = await PlayProgram.Play(journey, name, [.. options, .. again]);
        Assert.True(code == 0, said);
    });
}
