using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Reflection.PortableExecutable;
using System.Text.RegularExpressions;
using ZyrMobile.IO;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Tests.Stage.Game;

/// <summary>Refusals and news are easily forgotten: a key without a text shows nothing, or a number.</summary>
public sealed partial class GameTextTests
{
    // An effect's name, and pages on the web that the village doesn't have.
    static readonly string[] noTexts = ["PARAM_CURE_ALL", "UIIT_STT_MIRELMALL_BUY_MIREL_LINK", "UIIT_STT_MIRELMALL_COUPON_EXCHANGE_LINK"];

    [Fact]
    public void TheVillageHasWordsForWhateverTheProgramSays()
    {
        var folder = Directory.CreateTempSubdirectory("texts").FullName;
        TextTables.Write(new(folder));
        using var files = GameFileSystem.Open(folder);
        var texts = TextTable.Load(files);
        Directory.Delete(folder, recursive: true);

        // What ends with "_" is joined with a name, others may go on with a number.
        Assert.Empty(new[] { typeof(TextTable), typeof(WorldServices) }.SelectMany(static part => Strings(part.Assembly.Location)).Distinct()
            .Where(key => Key.IsMatch(key) && !key.EndsWith('_') && (texts.Get(key) ?? texts.Get(key + "1")) == null && !noTexts.Contains(key)).Order());
    }

    static IEnumerable<string> Strings(string library)
    {
        using var file = new PEReader(File.OpenRead(library));
        var reader = file.GetMetadataReader();
        for (var at = reader.GetNextHandle(MetadataTokens.UserStringHandle(0)); !at.IsNil; at = reader.GetNextHandle(at))
            yield return reader.GetUserString(at);
    }

    [GeneratedRegex("^(UI[A-Z]{1,2}T?|UIO|PARAM)_[A-Z0-9_]+$")]
    private static partial Regex Key { get; }
}
