/*
 * Turns a level cap and two mastery totals into the limits in force, replacing unusable numbers by
 * stock ones. From builds an instance out of a configuration or plain numbers, and assigning it to
 * Current puts it in force for readers of that shared property. Instances don't change after
 * construction.
 */
using System.Diagnostics.CodeAnalysis;
using System.Globalization;

namespace ZyrMobile.Net;

/// <summary>The level caps of the connected server, with the stock caps where it sends none.</summary>
public sealed class ServerLevelLimits
{
    public const int StockMaxLevel = 110, StockMasteryLevelCap = 120;
    public const int StockChMasteryTotal = 330, StockEuMasteryTotal = 240;
    public const int StockPartyMatchMaxLevel = 100;
    public const int MaxLevelLimit = 140;

    /// <summary>
    /// Must stay above Stock: static initializers run in textual order, and Stock takes this
    /// instance.
    /// </summary>
    static ServerLevelLimits current = new(0, 0, 0);

    public ServerLevelLimits(int serverMaxLevel, int chTotal, int euTotal)
    {
        // A cap outside 1 to 140 becomes 0, which lets each limit fall back to its own stock
        // value.
        ServerMaxLevel = serverMaxLevel is >= 1 and <= MaxLevelLimit ? serverMaxLevel : 0;
        ChMasteryTotal = chTotal >= 1 ? chTotal : StockChMasteryTotal;
        EuMasteryTotal = euTotal >= 1 ? euTotal : StockEuMasteryTotal;
    }

    public static ServerLevelLimits Stock { get; } = current;

    /// <summary>The limits in force; never missing.</summary>
    [AllowNull]
    public static ServerLevelLimits Current
    {
        get => current;
        set => current = value ?? Stock;
    }

    /// <summary>The server's level cap, 0 when it gave no usable one.</summary>
    public int ServerMaxLevel { get; }
    /// <summary>
    /// MasteryLimit gives this at whatever level.
    /// </summary>
    public int ChMasteryTotal { get; }
    /// <summary>
    /// MasteryLimit allows two per level up to this: with 240, level 100 gives 200 and level 130
    /// gives 240.
    /// </summary>
    public int EuMasteryTotal { get; }

    public bool HasServerMaxLevel => ServerMaxLevel != 0;
    /// <summary>
    /// One server cap replaces three stock values: 90 makes this, MasteryLevelCap and
    /// PartyMatchMaxLevel 90, while 0 leaves 110, 120 and 100.
    /// </summary>
    public int MaxLevel => OrStock(StockMaxLevel);
    public int MasteryLevelCap => OrStock(StockMasteryLevelCap);
    public int PartyMatchMaxLevel => OrStock(StockPartyMatchMaxLevel);

    public static ServerLevelLimits From(ServerClientConfig? config) =>
        config is null ? Stock : From(config.ServerMaxLevel, config.ChMasteryTotal, config.EuMasteryTotal);

    public static ServerLevelLimits From(int serverMaxLevel, int chTotal, int euTotal)
    {
        var limits = new ServerLevelLimits(serverMaxLevel, chTotal, euTotal);
        // Compared after the constructor's clean-up, so (0, 0, 0) and (500, 330, 240) both give
        // the shared Stock instance.
        return limits is { ServerMaxLevel: 0, ChMasteryTotal: StockChMasteryTotal, EuMasteryTotal: StockEuMasteryTotal }
            ? Stock
            : limits;
    }

    /// <summary>The most mastery levels a character may hold in all.</summary>
    public int MasteryLimit(bool european, int level) =>
        european ? (int)Math.Min(2L * Math.Max(0, level), EuMasteryTotal) : ChMasteryTotal;

    public bool UnlearnedSkillShown(int requiredMasteryLevel) => requiredMasteryLevel <= MaxLevel;

    public override string ToString() => string.Create(CultureInfo.InvariantCulture,
        $"max level {MaxLevel}{(HasServerMaxLevel ? " (server)" : " (client)")}, mastery cap {MasteryLevelCap}, CH total {ChMasteryTotal}, EU total {EuMasteryTotal}, party match {PartyMatchMaxLevel}");

    int OrStock(int stock) => HasServerMaxLevel ? ServerMaxLevel : stock;
}
