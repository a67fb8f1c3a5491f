/*
 * Checks three parsers of name=value lines: for release settings, signing settings and symbol
 * upload settings. Parse does not throw on the bad lines tried here; what is wrong or absent shows
 * afterwards in Problems, Missing, HasToken or a null property. The ToString texts tell that a
 * password or token is set, but not its value.
 */
using ZyrMobile.Release;

namespace ZyrMobile.Tests.Core;

public sealed class ReleaseSettingsTests
{
    [Fact]
    public void AReleaseNeedsItsNumberLinksAndKeys()
    {
        var good = $"build = 70000\npage=https://a.example/get\nfiles=https://a.example/f/\nconfig.one=https://a.example/c\nkeys={Convert.ToBase64String(new byte[32])}";
        var settings = ReleaseSettings.Parse(good);
        Assert.Empty(settings.Problems());
        Assert.Equal((70000, ("one", "https://a.example/c")), (settings.Build, settings.Configs[0]));
        Assert.Equal(5, ReleaseSettings.Parse("build=\nkeys =").Problems().Count());
        // The good text ends with its keys line, so " AAAA" adds a second key to that list, one
        // that decodes to only 3 bytes. The config problem comes first although its line is last.
        Assert.Equal(["config.two: http://b.example is no https link", "keys: AAAA is not 32 bytes in Base64"],
            ReleaseSettings.Parse(good + " AAAA\nconfig.two=http://b.example").Problems());
        var keys = $"\narchives.key=YQ==\ndevice.key={Convert.ToBase64String(new byte[32])}\ndevice.iv=";
        Assert.Empty(ReleaseSettings.Parse(good + keys + Convert.ToBase64String(new byte[16])).Problems());
        Assert.Equal(2, ReleaseSettings.Parse(good + keys + "?\narchives.key=?").Problems().Count());
    }

    [Fact]
    public void PasswordsKeepTheirBlanksAndNeverShow()
    {
        // Names ignore case, and the first keystore stays. Its value is trimmed, while the
        // password keeps its blanks as part of it. An alias of 1025 characters counts as missing.
        var signing = ReleaseSigningSettings.Parse("\uFEFFKeystore = a b.jks \r\n# alias=no\nstorepass = s3cret \nkeystore=other\n=x\nalias=" + new string('a', 1025));
        Assert.Equal(("a b.jks", " s3cret "), (signing.Keystore, signing.StorePassword));
        Assert.Equal("alias keypass", signing.Missing());
        Assert.Equal("keystore a b.jks, alias (none), store password set", signing.ToString());
        Assert.True(ReleaseSigningSettings.Parse("keystore=k\nalias=a\nstorepass=s\nkeypass=p").Complete);
        Assert.Equal("keystore alias storepass keypass", ReleaseSigningSettings.Parse(new string('x', 4097)).Missing());
    }

    [Fact]
    public void UploadsTakeOnlyValuesOfTheRightShape()
    {
        // A bare token may itself hold a '=', and the later auth line does not replace it. Plain
        // http, or a blank inside the address, leaves Url null.
        var upload = SymbolUploadSettings.Parse("org=Loud\norganization = quiet-1\nurl=http://a.example\ndefaults.url=https://a b\n  0123456789=abcdef\nauth=fedcba9876543210");
        Assert.Equal(("quiet-1", null, "0123456789=abcdef"), (upload.Organization, upload.Url, upload.Token));
        Assert.Equal("token set, org quiet-1, project -, url -", upload.ToString());
        Assert.Equal("https://a.example/x", SymbolUploadSettings.Parse("URL=https://a.example/x").Url);
        Assert.False(SymbolUploadSettings.Parse("token=short").HasToken);
    }
}
