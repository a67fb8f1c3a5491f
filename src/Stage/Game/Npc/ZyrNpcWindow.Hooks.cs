using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

public sealed partial class ZyrNpcWindow
{
    readonly List<Func<ZyrEntity, IEnumerable<(string Label, Action? Run)>?>> menuProviders = [];

    /// <summary>Gathers what decides which lines the NPC offers.</summary>
    public event Action<TalkContext>? FillContext;

    /// <summary>The talk was shut.</summary>
    public event Action? Hidden;

    // The world's.
    public required Action<ZyrStoreWindow>? StoreBuilt { get; set; }
    public required Action? StoreOpened { get; set; }
    public required Func<string?>? CurrentPlaceName { get; set; }
    public required Func<string, string?>? QuestText { get; set; }

    /// <summary>Whether there is a server that answers; yes without it.</summary>
    public required Func<bool>? AnswersCome { get; set; }
    public required Func<int>? GuildLevel { get; set; }
    public required Action<string>? Warn { get; set; }

    /// <summary>A gate on the player's way can't be used.</summary>
    public required Action? AutoPathRowUnusable { get; set; }

    /// <summary>Type and code of what the server refused.</summary>
    public required Action<byte, ushort>? ServerMessage { get; set; }
    public required Action<ZyrEntity>? StorageHandler { get; set; }

    /// <summary>Lines above all others, from what the NPC offers.</summary>
    public Func<ZyrEntity, IReadOnlyList<byte>, IEnumerable<(string, Action?, uint)>?>? FortressLines { get; set; }

    /// <summary>Text key of the line that ends the talk.</summary>
    public Func<IReadOnlyList<byte>, string?>? EndKeyOf { get; set; }
    public Action<ushort>? GateState { get; set; }

    /// <summary>Why the gate of a fortress refuses the player, as a code of the server; 0 when it doesn't.</summary>
    public Func<uint, ushort>? GateRefusal { get; set; }

    /// <summary>What the player pays of a fortress's tax, in percent; all of it without this.</summary>
    public Func<uint, short, short>? MyTaxRate { get; set; }

    // The features'. A function gives false when it refuses the line that the player chose.
    public Action<ZyrEntity>? TalkHandler { get; set; }

    /// <summary>NPC and option.</summary>
    public Func<ZyrEntity, byte, bool>? GuildOption { get; set; }
    public Func<ZyrEntity, byte, bool>? AcademyOption { get; set; }
    public Func<ZyrEntity, bool>? SkillWithdrawHandler { get; set; }
    public Action<ZyrEntity>? TradeInfoHandler { get; set; }
    public Action<ZyrEntity>? GachaMachineHandler { get; set; }
    public Func<ZyrEntity, bool>? GachaOperatorHandler { get; set; }
    public Func<ZyrEntity, bool>? AvatarMagicHandler { get; set; }
    public Func<ZyrEntity, bool>? ConsignmentHandler { get; set; }

    /// <summary>Lines of an NPC for a job, 1 to 3.</summary>
    public Func<ZyrEntity, int, IEnumerable<(string, Action?)>?>? JobHandler { get; set; }

    /// <summary>Lines in place of an option.</summary>
    public Func<ZyrEntity, byte, IEnumerable<(string, Action?)>?>? TravelLines { get; set; }

    /// <summary>Lines below all options.</summary>
    public Func<ZyrEntity, TalkSelection, IEnumerable<(string, Action?)>?>? TrailingLines { get; set; }

    /// <summary>Adds lines of one's own to every main page, until the result is disposed.</summary>
    public IDisposable AddMenuProvider(Func<ZyrEntity, IEnumerable<(string Label, Action? Run)>?> provider)
    {
        ArgumentNullException.ThrowIfNull(provider);
        menuProviders.Add(provider);
        return new MenuProvider(menuProviders, provider);
    }

    void AskContext(TalkContext context) => Handlers.Tell(FillContext, context, "to tell what an NPC may offer");
    void RaiseHidden() => Handlers.Tell(Hidden, "after a talk was shut");

    sealed class MenuProvider(List<Func<ZyrEntity, IEnumerable<(string Label, Action? Run)>?>> all,
        Func<ZyrEntity, IEnumerable<(string Label, Action? Run)>?> provider) : IDisposable
    {
        bool isGone;

        public void Dispose()
        {
            if (!isGone)
                all.Remove(provider);
            isGone = true;
        }
    }
}
