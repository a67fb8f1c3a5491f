/*
 * Feeds cut and damaged bytes to JpegPicture.Decode and checks that the reading comes to an end.
 * Damaged pictures are decoded inside Task.Run with WaitAsync, so a loop that never ends shows up
 * as a timeout instead of hanging the test run.
 */
namespace ZyrMobile.Tests.Core.Formats;

public sealed class JpegPictureTests
{
    /// <summary>The decoder looked for the next segment of such pictures for ever.</summary>
    [Theory]
    [InlineData("FFD8FFE000104A")]
    [InlineData("FFD8FFE0FFFF4A464946000101")]
    [InlineData("FFD8")]
    [InlineData("FFD8FFFFFFFF")]
    [InlineData("FFD80000000000")]
    public async Task ACutPictureIsRefused(string bytes) =>
        await Assert.ThrowsAsync<FormatException>(() => Task.Run(() => JpegPicture.Decode(Convert.FromHexString(bytes))).WaitAsync(TimeSpan.FromMinutes(1)));

    [Fact]
    public async Task DamagedPicturesOfAServerEndTheirReading()
    {
        using var file = typeof(Practice.Servers.PracticeServers).Assembly.GetManifestResourceStream("image-code.jpg")!;
        var whole = new byte[file.Length];
        file.ReadExactly(whole);
        Assert.True(JpegPicture.Decode(whole).Width > 0);

        // A segment between the passes reaches beyond the end.
        byte[] cutLater = [.. whole[..^2], 0xFF, 0xE0, 0xFF, 0xFF];
        // Record.Exception accepts a picture as well as any exception, so only the time limit can
        // fail here.
        await Task.Run(() => Record.Exception(() => JpegPicture.Decode(cutLater))).WaitAsync(TimeSpan.FromMinutes(1));

        // The seed is fixed, so a failing picture comes back with the same damage.
        var random = new Random(5);
        await Task.Run(() =>
        {
            for (var i = 0; i < 2000; i++)
            {
                var damaged = whole[..random.Next(4, whole.Length)];
                // Changes 0 to 5 bytes from index 2 on, so the first two bytes stay whole.
                for (var changes = random.Next(6); changes > 0; changes--)
                    damaged[random.Next(2, damaged.Length)] = (byte)random.Next(256);
                try
                {
                    JpegPicture.Decode(damaged);
                }
                catch (FormatException)
                {
                }
            }
        }).WaitAsync(TimeSpan.FromSeconds(60));
    }
}
