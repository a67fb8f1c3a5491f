/*
 * Reads and writes signed server configurations. VerifyAndParse checks size, layout and signature,
 * then hands the signed text to ParsePayload, which feeds a Payload line by line and lets its
 * Finish judge the whole. For writing, MakePayload composes the lines, BumpSerial raises the
 * serial and Sign wraps the text; Sign comes last, because a changed payload no longer matches its
 * signature. Both directions turn text into bytes through SignedBytes, so they must keep agreeing
 * on it.
 */
using System.Globalization;
using System.Text;
using ZyrMobile.Client;
using ZyrMobile.Crypto;
using ZyrMobile.IO;

namespace ZyrMobile.Net;

/// <summary>
/// The text file that tells where the game servers are: a magic line, a line with the publisher's signature, and the
/// signed lines of keys and values.
/// </summary>
public static class SignedServerConfig
{
    public const string Magic = "ZYRCFG1";

    /// <summary>Counted in characters.</summary>
    public const int MaxFileBytes = 16384;
    /// <summary>
    /// Gateways past the limit are ignored silently, while links past theirs are reported as
    /// rejected. MaxApkLinks bounds the iOS links too.
    /// </summary>
    public const int MaxGateways = 16, MaxApkLinks = 4, MaxLinkLength = 512;

    const string SerialKey = "serial=";

    /// <summary>
    /// Refuses at the first check that fails, and reads no key or value before a signature has
    /// matched.
    /// </summary>
    public static ServerConfigResult VerifyAndParse(
        string? fileText, IReadOnlyList<byte[]?>? publicKeys, long nowUnix, int lastAcceptedSerial)
    {
        if (string.IsNullOrEmpty(fileText))
            return BadFormat("empty file");
        if (fileText.Length > MaxFileBytes)
            return BadFormat("file too large");
        if (publicKeys is null || publicKeys.Count == 0)
            return ServerConfigResult.Fail(ServerConfigError.BadSignature, "no public key configured");

        // Dropping carriage returns lets a file saved with CRLF verify like one with LF. The limit
        // of 3 leaves all later line breaks inside the signed part.
        var parts = fileText.Replace("\r", "").Split('\n', 3);
        if (parts.Length < 2)
            return BadFormat("no magic line");
        if (parts.Length < 3)
            return BadFormat("no signature line");
        if (parts[0] != Magic)
            return BadFormat("bad magic");
        // Base64 decodes to fewer bytes than it has characters, and the file has at most
        // MaxFileBytes characters, so a failure below means bad text, not a short buffer.
        var signature = new byte[MaxFileBytes];
        if (!Convert.TryFromBase64String(parts[1].Trim(), signature, out var length))
            return BadFormat("signature not base64");
        if (length != Ed25519.SignatureSize)
            return BadFormat("signature wrong length");

        var signed = SignedBytes(parts[2]);
        // One matching key is enough, so several can be accepted side by side.
        foreach (var key in publicKeys)
        {
            // What is read is what was signed: a character outside ASCII counts as a question mark for both.
            if (Ed25519.Verify(key, signed, signature.AsSpan(0, length)))
                return ParsePayload(Encoding.ASCII.GetString(signed), nowUnix, lastAcceptedSerial);
        }
        return ServerConfigResult.Fail(ServerConfigError.BadSignature, "signature does not match any accepted key");
    }

    /// <summary>Reads the signed lines; only for text whose signature was checked.</summary>
    public static ServerConfigResult ParsePayload(string payload, long nowUnix, int lastAcceptedSerial)
    {
        var lines = new Payload();
        foreach (var line in payload.Split('\n', StringSplitOptions.TrimEntries))
        {
            // The first equals sign splits the line, so a value may contain more of them: "a=b=c"
            // gives key "a" and value "b=c".
            var equals = line.IndexOf('=');
            // Skips blank lines, lines without a key or an equals sign, and those starting with #.
            if (equals > 0 && line[0] != '#')
                lines.Read(line, line[..equals].TrimEnd(), line[(equals + 1)..].TrimStart());
        }
        return lines.Finish(nowUnix, lastAcceptedSerial);
    }

    /// <summary>
    /// Read passes the value it already has as the fallback, so an unreadable repeat of a key
    /// changes nothing.
    /// </summary>
    public static int ParseInt(string? text, int fallback) =>
        int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var value) ? value : fallback;

    public static long ParseLong(string? text, long fallback) =>
        long.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var value) ? value : fallback;

    /// <summary>The link in its one canonical form, or null when it is no plain https link.</summary>
    public static string? NormalizeHttpsLink(string? value) => HttpsLink.Parse(value, MaxLinkLength)?.AbsoluteUri;

    /// <summary>
    /// Tests the ending on the path alone, so ".apk" inside a query doesn't count.
    /// </summary>
    public static string? NormalizeApkLink(string? value) =>
        NormalizeHttpsLink(value) is { } link
        && new Uri(link).AbsolutePath.EndsWith(".apk", StringComparison.OrdinalIgnoreCase)
            ? link
            : null;

    /// <summary>
    /// Writes the keys that Finish insists on. Blank entries are skipped, and without a gateway
    /// left the text is refused when read back.
    /// </summary>
    public static string MakePayload(
        int serial, long expiresUnix, int locale, int port, IEnumerable<string?>? gateways, IEnumerable<string?>? downloads)
    {
        var text = new StringBuilder();
        text.Append(CultureInfo.InvariantCulture,
            $"{SerialKey}{serial}\nexpires={expiresUnix}\nlocale={locale}\nport={port}\n");
        AppendLines("gateway=", gateways);
        AppendLines("download=", downloads);
        return text.ToString();

        void AppendLines(string key, IEnumerable<string?>? values)
        {
            foreach (var value in values ?? [])
            {
                if (!string.IsNullOrWhiteSpace(value))
                    text.Append(key).Append(value.Trim()).Append('\n');
            }
        }
    }

    /// <summary>A complete file around the payload.</summary>
    public static string Sign(string? payloadText, byte[] seed)
    {
        // VerifyAndParse strips carriage returns before checking, so they must be gone before
        // signing or the signature wouldn't match.
        var payload = (payloadText ?? "").Replace("\r", "");
        return $"{Magic}\n{Convert.ToBase64String(Ed25519.Sign(seed, SignedBytes(payload)))}\n{payload}";
    }

    /// <summary>The payload with its serial raised by one, or null when it has none that can be raised.</summary>
    /// <param name="last">The serial that was given last; the new one is above it, too.</param>
    public static string? BumpSerial(string? payloadText, out int newSerial, int last = 0)
    {
        // Stays -1 whenever null is returned.
        newSerial = -1;
        var lines = payloadText?.Split('\n') ?? [];
        var at = Array.FindIndex(lines, line => line.Trim().StartsWith(SerialKey, StringComparison.Ordinal));
        if (at < 0)
            return null;
        var serial = ParseInt(lines[at].Trim()[SerialKey.Length..], -1);
        // An unreadable or negative serial can't be raised, and int.MaxValue would overflow.
        if (serial < 0 || Math.Max(serial, last) == int.MaxValue)
            return null;
        // Serial 7 with last 9 gives 10; with last 0 it gives 8.
        newSerial = Math.Max(serial, last) + 1;
        // Splitting at line feeds leaves a carriage return at the line's end; it is put back so
        // the line endings stay as they were.
        lines[at] = SerialKey + newSerial.ToString(CultureInfo.InvariantCulture) + (lines[at].EndsWith('\r') ? "\r" : "");
        return string.Join('\n', lines);
    }

    static ServerConfigResult BadFormat(string message) => ServerConfigResult.Fail(ServerConfigError.BadFormat, message);

    /// <summary>
    /// Gives one byte per character, so "é" becomes a single question mark. Another encoding here
    /// would change what existing signatures cover.
    /// </summary>
    static byte[] SignedBytes(string text)
    {
        var bytes = new byte[text.Length];
        for (var i = 0; i < bytes.Length; i++)
            bytes[i] = char.IsAscii(text[i]) ? (byte)text[i] : (byte)'?';
        return bytes;
    }

    /// <summary>Gathers the lines; a bad one is reported or leaves the earlier value.</summary>
    sealed class Payload
    {
        /// <summary>
        /// Names wait here until Finish, since a relay line may stand before the region it names.
        /// </summary>
        readonly List<string> relays = [];
        readonly List<Division> regions = [];
        readonly ServerConfigResult result = new();
        /// <summary>
        /// -1 marks a required number as not yet read; pingPort stays 0 when no usable one is
        /// given.
        /// </summary>
        int serial = -1, locale = -1, port = -1, pingPort;
        long expires = -1;

        /// <summary>
        /// Keys are matched by exact case and unknown ones ignored. For a repeated number the last
        /// usable line wins, while lists grow.
        /// </summary>
        public void Read(string line, string key, string value)
        {
            switch (key)
            {
                case "serial":
                    serial = ParseInt(value, serial);
                    break;
                case "expires":
                    expires = ParseLong(value, expires);
                    break;
                case "locale":
                    locale = ParseInt(value, locale);
                    break;
                case "port":
                    port = ParseInt(value, port);
                    break;
                case "gateway" when value.Length > 0 && result.Gateways.Count < MaxGateways:
                    result.Gateways.Add(value);
                    break;
                case "region":
                    ReadRegion(line, value);
                    break;
                case "relay" when ServerRegions.ValidName(value) && relays.Count < ServerRegions.MaxRegions:
                    relays.Add(value);
                    break;
                case "relay":
                    result.RejectedRegions.Add(line + " (bad region name)");
                    break;
                // An unreadable number becomes 0, falls outside the range and is reported by the
                // plain case below; an earlier good port stays.
                case "pingport" when ParseInt(value, 0) is >= 1 and <= ushort.MaxValue and var number:
                    pingPort = number;
                    break;
                case "pingport":
                    result.RejectedRegions.Add(line + " (bad port)");
                    break;
                case "download":
                    Keep(result.DownloadUrls, DownloadMirrors.Normalize(value), result.RejectedDownloads, value, DownloadMirrors.MaxMirrors);
                    break;
                case "appversion" when IsBuild(value, out var build):
                    result.MinAppVersion = build;
                    break;
                case "iosversion" when IsBuild(value, out var build):
                    result.MinIosVersion = build;
                    break;
                case "appversion" or "iosversion":
                    result.RejectedAppUpdate.Add(line);
                    break;
                case "apk":
                    Keep(result.ApkUrls, NormalizeApkLink(value), result.RejectedAppUpdate, line, MaxApkLinks);
                    break;
                case "ios":
                    Keep(result.IosUrls, NormalizeHttpsLink(value), result.RejectedAppUpdate, line, MaxApkLinks);
                    break;
            }
        }

        public ServerConfigResult Finish(long nowUnix, int lastAcceptedSerial)
        {
            foreach (var name in relays)
            {
                var index = ServerRegions.IndexOf(regions, name);
                if (index >= 0)
                    regions[index].Relay = true;
                else
                    result.RejectedRegions.Add($"relay={name} (no such region)");
            }
            // The first failing check names the error. A refusal is a new result, so the gathered
            // values and rejected lines don't come with it.
            if (serial < 0)
                return BadFormat("serial missing");
            if (expires < 0)
                return BadFormat("expires missing");
            // The range checks here and below make the later casts to byte and ushort lossless; a
            // missing value, -1, fails them too.
            if (locale is < 0 or > byte.MaxValue)
                return BadFormat("locale out of range");
            if (port is < 1 or > ushort.MaxValue)
                return BadFormat("port out of range");
            if (result.Gateways.Count == 0)
                return BadFormat("no gateway");
            // A configuration still holds in the very second it expires: with 1000, it passes at
            // 1000 and is refused at 1001.
            if (expires < nowUnix)
                return ServerConfigResult.Fail(ServerConfigError.Expired, "config expired");
            // An equal serial passes, so the configuration accepted last can be read again.
            if (serial < lastAcceptedSerial)
                return ServerConfigResult.Fail(ServerConfigError.Rollback, "serial older than the last accepted");

            result.Ok = true;
            result.Serial = serial;
            result.HasRegions = regions.Count > 0;
            // Without regions, one division gets a copy of the gateway lines. Those lines are
            // required even when regions exist.
            result.Info = new()
            {
                Locale = (byte)locale,
                GatewayPort = (ushort)port,
                PingPort = (ushort)pingPort,
                Divisions = result.HasRegions
                    ? regions
                    : [new() { Name = ServerRegions.OnlyRegion, Gateways = [.. result.Gateways] }],
            };
            return result;
        }

        /// <summary>
        /// A region that fails is reported with its reason and skipped; the others still count. The
        /// name is compared without regard to case.
        /// </summary>
        void ReadRegion(string line, string value)
        {
            if (!ServerRegions.TryParse(value, out var region, out var why))
                result.RejectedRegions.Add($"{line} ({why})");
            else if (ServerRegions.IndexOf(regions, region!.Name) >= 0)
                result.RejectedRegions.Add(line + " (the name again)");
            else if (regions.Count == ServerRegions.MaxRegions)
                result.RejectedRegions.Add($"{line} (more than {ServerRegions.MaxRegions})");
            else
                regions.Add(region);
        }

        /// <summary>
        /// Unreadable text becomes 0 and fails the range, so the caller reports the line and keeps
        /// the earlier minimum.
        /// </summary>
        static bool IsBuild(string value, out int build)
        {
            build = ParseInt(value, 0);
            return build is >= 1 and <= AppVersion.MaxCode;
        }

        /// <summary>
        /// A repeat is dropped unreported, even when the list is full, so that check comes first.
        /// With most at 4, a fifth different link is rejected.
        /// </summary>
        static void Keep(List<string> links, string? link, List<string> rejected, string asWritten, int most)
        {
            if (link is not null && links.Contains(link))
                return;
            if (link is null || links.Count == most)
                rejected.Add(asWritten);
            else
                links.Add(link);
        }
    }
}
