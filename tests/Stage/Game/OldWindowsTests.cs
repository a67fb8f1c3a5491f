namespace ZyrMobile.Tests.Stage.Game;

public sealed class OldWindowsTests
{
    [Fact]
    public void EveryFileOfAnOlderWindowShipsAndCanBeRead()
    {
        for (var i = 0; i < BrenxOldUiFiles.Files.Count; i++)
        {
            var file = Resources.Read(BrenxOldUiFiles.ResourceName(i)!);
            Assert.True(file != null, BrenxOldUiFiles.Files[i].Path);
            if (BrenxOldUiFiles.Files[i].Path.EndsWith(".2dt", StringComparison.Ordinal))
                Assert.NotEmpty(Ui2dt.Parse(file));
            else
                Assert.InRange(Ddj.Decode(file).Width, 1, 1024);
        }
    }
}
