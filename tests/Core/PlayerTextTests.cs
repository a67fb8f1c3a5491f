/*
 * Checks how ZyrText, Tcvn3 and VietnameseSyllable turn received bytes into shown text and typed
 * text into bytes. Decoding and encoding depend on the static flag ZyrText.Tcvn3PlayerText: two
 * theories set it before they call ZyrText, and Dispose puts it back to false. As the whole
 * process shares the flag, the class joins a collection that runs beside no other tests.
 */
namespace ZyrMobile.Tests.Core;

/// <summary>For tests that change the shown language, a setting of the whole process: nothing runs beside them.</summary>
[CollectionDefinition(nameof(ShownLanguage), DisableParallelization = true)]
public sealed class ShownLanguage;

[Collection(nameof(ShownLanguage))]
public sealed class PlayerTextTests : IDisposable
{
    /// <summary>
    /// xUnit makes and disposes one instance for each case, so a set flag does not reach the next
    /// case.
    /// </summary>
    public void Dispose() => ZyrText.Tcvn3PlayerText = false;

    /// <summary>
    /// With the flag off, valid UTF-8 comes first. Other bytes are read as code page 1252, or as
    /// TCVN3 where a word looks Vietnamese: B5 is "à" inside "chµo" but stays "µ" between blanks.
    /// With the flag on, the result is in TCVN3 codes, so "ệ" in UTF-8 and the byte D6 both end as
    /// U+00D6.
    /// </summary>
    [Theory]
    [InlineData(false, "48 69", "Hi")]
    [InlineData(false, "C3 A9", "é")] // UTF-8
    [InlineData(false, "E9 80", "é€")] // code page 1252
    [InlineData(false, "ED A0 80", "í\u00A0€")] // a lone surrogate is no UTF-8
    [InlineData(false, "E2 82", "â‚")]
    [InlineData(false, "78 69 6E 20 63 68 B5 6F", "xin chào")]
    [InlineData(false, "61 20 B5 20 62", "a µ b")]
    [InlineData(false, "6C AD 75", "lưu")]
    [InlineData(false, "63 61 66 E9 20 A7", "café §")]
    [InlineData(true, "56 69 E1 BB 87 74", "Vi\u00D6t")]
    [InlineData(true, "56 69 D6 74", "Vi\u00D6t")]
    public void ReceivedTextIsShownWhateverTheSenderWrites(bool vietnamese, string bytes, string expected)
    {
        ZyrText.Tcvn3PlayerText = vietnamese;
        Assert.Equal(expected, ZyrText.DecodePlayerText(Bytes(bytes), ZyrText.PlayerTextCodePage));
    }

    /// <summary>
    /// The limit counts encoded bytes, and a character is kept whole or dropped. In UTF-8 "aé"
    /// takes 1 + 2 bytes, so a limit of 2 leaves "a"; with the flag on, é is one byte and both fit.
    /// </summary>
    [Theory]
    [InlineData(false, "aé", "61 C3 A9", 2, "a")]
    [InlineData(true, "aé", "61 E9", 2, "aé")]
    [InlineData(false, "a😀", "61 F0 9F 98 80", 4, "a")]
    [InlineData(false, "abc", "61 62 63", -5, "")]
    public void TypedTextIsEncodedAndCutWhole(bool vietnamese, string text, string bytes, int limit, string cut)
    {
        ZyrText.Tcvn3PlayerText = vietnamese;
        var encoded = ZyrText.EncodePlayerText(text, ZyrText.PlayerTextCodePage);
        Assert.Equal(Bytes(bytes), encoded);
        Assert.Equal(encoded.Length, ZyrText.PlayerTextByteCount(text));
        Assert.Equal(cut, ZyrText.FitPlayerText(text, limit));
    }

    /// <summary>
    /// A lone surrogate is written as the three bytes of U+FFFD, so the count is 1 + 3 + 1 and a
    /// limit of 4 still takes it.
    /// </summary>
    [Fact]
    public void LoneSurrogatesCountAsTheyAreEncoded()
    {
        const string text = "a\uD800b";
        Assert.Equal(5, ZyrText.PlayerTextByteCount(text));
        Assert.Equal(Bytes("61 EF BF BD 62"), ZyrText.EncodePlayerText(text, ZyrText.PlayerTextCodePage));
        Assert.Equal("a\uD800", ZyrText.FitPlayerText(text, 4));
    }

    [Fact]
    public void LettersAndCodesMapBothWays()
    {
        const string letters = "ĂÂÊÔƠƯĐăâêôơưđàảãáạằẳẵắặầẩẫấậèẻẽéẹềểễếệìỉĩíịòỏõóọồổỗốộờởỡớợùủũúụừửữứựỳỷỹýỵ";
        var codes = Tcvn3.FromUnicode(letters);
        Assert.All(codes, code => Assert.InRange(code, '\u00A1', '\u00FE'));
        Assert.Equal(letters, Tcvn3.ToUnicode(codes));
        // "Ấ" gets the code of the small "ấ", so FromUnicode loses the case; the screen form keeps
        // the letter.
        Assert.Equal(("\u00CA", "Ấ"), (Tcvn3.FromUnicode("Ấ"), Tcvn3.FromUnicodeForScreen("Ấ")));
        Assert.Equal("\u00AE\u00AD\u00EA Vi\u00D6t \u00B5", Tcvn3.ForScreen("\u00AE\u00AD\u00EA Việt \u00B5")); // codes stay, Unicode is put into codes

        // A string built at run time is not the interned literal, so Assert.Same passes only if
        // the very same object comes back.
        var plain = new string("no letters to change".ToCharArray());
        Assert.Same(plain, Tcvn3.ForScreen(plain));
        Assert.Same(plain, Tcvn3.ForPlainScreen(plain));
        Assert.Same(plain, Tcvn3.ToUnicode(plain));
    }

    [Theory]
    [InlineData("nghiêng gì quá đường Uyên", true)]
    [InlineData("fan nghiêngs áó xyz ng", false)]
    public void SyllablesAreToldFromOtherWords(string words, bool expected) =>
        Assert.All(words.Split(' '), word => Assert.Equal(expected, VietnameseSyllable.IsSyllable(word)));

    [Fact]
    public void CodePagesComeOnceAndFallBackToLatin1()
    {
        Assert.Equal("가", ZyrText.CodePage(949).GetString([0xB0, 0xA1]));
        Assert.Same(ZyrText.CodePage(1252), ZyrText.CodePage(1252));
        Assert.Same(ZyrText.Latin1, ZyrText.CodePage(12345));
        Assert.Same(ZyrText.Latin1, ZyrText.CodePage(-1));
    }

    static byte[] Bytes(string hex) => Convert.FromHexString(hex.Replace(" ", ""));

    /// <summary>
    /// These letters are TCVN3 codes too: ä is E4, the code of "ọ", so "län" could be taken for
    /// "lọn".
    /// </summary>
    [Theory]
    [InlineData("Sæt systemet i dvale")]
    [InlineData("Gå på jagt med resten af holdet")]
    [InlineData("län")]
    [InlineData("daß")]
    [InlineData("Gå hem på kvällen")]
    public void WesternTextsStayWestern(string text) =>
        Assert.Equal(text, ZyrText.DecodePlayerText(System.Text.Encoding.UTF8.GetBytes(text), ZyrText.PlayerTextCodePage));
}
