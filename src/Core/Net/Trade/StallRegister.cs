using System.Globalization;
using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Whether the stall network offers a stall's goods too. The server takes its share of what is sold there.</summary>
public static partial class StallRegister
{
    public enum Step { JustSell, Ask, Register }

    public const string TitleKey = "UIIT_STT_WARENETWORK_TITLE";
    public const string Question1Key = "UIIT_MSG_WARENETWORK_REGIST_01", Question2Key = "UIIT_MSG_WARENETWORK_REGIST_02", Question3Key = "UIIT_MSG_WARENETWORK_REGIST_03";
    public const int BoxType = 1001;

    /// <summary>The share that the game's own text names.</summary>
    public const string ClientPercent = "1%";
    public const uint TextColor = 0xFFFFFFFF;

    public const string Question1 = "Register items with stall network?", Question2 = "Items registered to the stall network can be sold easier,";
    public const string Question3 = "but 1% of the sold item will be paid as commission.";

    /// <summary>The server's share in percent; −1 as long as its stall network doesn't run.</summary>
    public static int CommissionPercent(ServerClientConfig? config) => config is { EnableStallNetwork: true } ? config.StallNetworkFeePercent : -1;

    /// <summary>What happens when the owner begins to sell.</summary>
    /// <param name="selling">He sells already.</param>
    /// <param name="mirelStall">The stall takes another money.</param>
    public static Step Operate(bool selling, ServerClientConfig? config, bool mirelStall, bool inTown) =>
        selling || mirelStall || !inTown || config is not { EnableStallNetwork: true } ? Step.JustSell
        : config.StallNetworkFeePercent != 0 ? Step.Ask : Step.Register;

    public static string Question(Func<string, string?>? text, int feePercent)
    {
        var last = Text(text, Question3Key, Question3);
        var at = feePercent < 0 ? -1 : last.IndexOf(ClientPercent, StringComparison.Ordinal);
        if (at >= 0)
            last = string.Create(CultureInfo.InvariantCulture, $"{last[..at]}{feePercent}%{last[(at + ClientPercent.Length)..]}");
        return $"{Text(text, Question1Key, Question1)} {Text(text, Question2Key, Question2)} {last}";
    }

    public static string Text(Func<string, string?>? text, string key, string fallback) => ExchangeProtocol.Text(text, key, fallback);

    /// <param name="registered">The network has the goods from now on, if the server agrees.</param>
    public static Packet Answer(bool yes, bool inTown, out bool registered)
    {
        registered = yes && inTown;
        return StallProtocol.SetSelling(true, yes);
    }
}
