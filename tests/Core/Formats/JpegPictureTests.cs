using ZyrMobile.Formats;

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
        await Assert.ThrowsAsync<FormatException>(() => Task.Run(() => JpegPicture.Decode(Convert.FromHexString(bytes))).WaitAsync(TimeSpan.FromSeconds(5)));
}
