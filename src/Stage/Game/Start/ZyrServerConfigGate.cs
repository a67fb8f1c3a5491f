using System.Security.Authentication;
using System.Security.Cryptography.X509Certificates;
using ZyrMobile.Crypto;
using ZyrMobile.Engine.Platform;
using ZyrMobile.IO;
using ZyrMobile.Stage.Game.Updater;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// Fetches the signed file that tells a player's game where the servers are. A source can never serve an older file than
/// one that was accepted from it before.
/// </summary>
public static class ZyrServerConfigGate
{
    public const string FileName = "serverconfig.zyrcfg", SerialKey = "ZyrMobile.ConfigSerial.";

    static readonly TimeSpan RetryDelay = TimeSpan.FromMilliseconds(300);
    static readonly int[] AttemptTimeoutsMs = [2000, 3000, 4000];

    public static int AttemptsPerSource => AttemptTimeoutsMs.Length;

    /// <summary>Asked in this order. The release settings name the links, which end in <see cref="FileName"/>.</summary>
    public static IReadOnlyList<Source> Sources { get; set; } = [];

    /// <summary>The publisher's Ed25519 keys, as Base64.</summary>
    public static IReadOnlyList<string> PublicKeysB64 { get; set; } = [];

    public static IReadOnlyList<byte[]> Keys
    {
        get
        {
            var keys = new List<byte[]>();
            foreach (var text in PublicKeysB64.Where(static text => !string.IsNullOrWhiteSpace(text)))
            {
                var key = new byte[text.Length];
                if (!Convert.TryFromBase64String(text, key, out var length))
                    Log.Warning("[ZyrMobile] server config public key is not base64, ignored");
                else if (length != Ed25519.PublicKeySize)
                    Log.Warning("[ZyrMobile] server config public key has the wrong length, ignored");
                else
                    keys.Add(key[..length]);
            }
            return keys;
        }
    }

    /// <summary>The first source's file that passes all checks; never fails, the result says why there is none.</summary>
    /// <param name="log">Told why each of the others doesn't count.</param>
    public static async Task<Fetched> FetchAndVerify(Action<string>? log = null)
    {
        if (Device.Reachability == Reachability.None)
            return new(ServerConfigResult.Fail(ServerConfigError.Network, "there is no network"), null);
        var (keys, now) = (Keys, DateTimeOffset.UtcNow.ToUnixTimeSeconds());
        var web = new FallbackDownloader();
        ServerConfigResult? refusal = null;
        foreach (var source in Sources.Where(static source => !string.IsNullOrWhiteSpace(source.Url)))
        {
            var (text, failure) = await Download(web, source.Url, log);
            if (text == null)
            {
                // On a wrong date no certificate is valid, and the file's own date is never looked at.
                if (failure!.GetBaseException() is AuthenticationException { Message: var why } && why.Contains(nameof(X509ChainStatusFlags.NotTimeValid), StringComparison.Ordinal))
                    refusal ??= ServerConfigResult.Fail(ServerConfigError.Expired, "the web server's certificate isn't valid on this computer's date");
                continue;
            }
            var last = Preferences.Current.Get(SerialKey + source.Name, 0);
            var result = await Task.Run(() => SignedServerConfig.VerifyAndParse(text, keys, now, last));
            if (result.Ok)
                return new(result, source.Name);
            log?.Invoke($"server config from {source.Url} refused ({result.Error}): {result.Message}");
            refusal = result;
        }
        return new(refusal ?? ServerConfigResult.Fail(ServerConfigError.Network, "could not reach any server config source"), null);
    }

    /// <summary>Remembers what was accepted. A disk that can't keep it does not keep the player out.</summary>
    public static void StoreAcceptedSerial(string? source, int serial)
    {
        if (string.IsNullOrEmpty(source) || Preferences.Current.Get(SerialKey + source, 0) >= serial)
            return;
        Preferences.Current.Set(SerialKey + source, serial);
        Preferences.Current.Save();
    }

    /// <returns>The text, or why there is none.</returns>
    static async Task<(string? Text, Exception? Failure)> Download(FallbackDownloader web, string url, Action<string>? log)
    {
        Exception? reason = null;
        for (var attempt = 0; ; attempt++)
            try
            {
                using var limit = new CancellationTokenSource(AttemptTimeoutsMs[attempt]);
                return (await web.GetTextAsync(url, limit.Token), null);
            }
            catch (Exception failure) when (failure is HttpRequestException or OperationCanceledException or IOException or InvalidOperationException or UriFormatException)
            {
                // That the time ran out tells less than what an earlier try has met.
                if (reason == null || failure is not OperationCanceledException)
                    reason = failure;
                if (attempt == AttemptTimeoutsMs.Length - 1)
                {
                    log?.Invoke($"server config can't be fetched: {(reason is OperationCanceledException ? $"{url}: no answer in time" : reason.Message)}");
                    return (null, reason);
                }
                await Task.Delay(RetryDelay);
            }
    }

    public sealed record Source(string Name, string Url);

    /// <param name="Source">Whose file was accepted; null for none.</param>
    public sealed record Fetched(ServerConfigResult Result, string? Source);
}
