using System.Buffers.Binary;
using KestravaSecurityApi;
using ZyrMobile.Net;
using ZyrMobile.Practice.Servers;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Practice.Play;

/// <summary>
/// Remembers whom or what the player meant with each press, and finds the requests that hit another one. What the game does
/// by itself, what it holds back and what the server refuses is not judged. All of it happens on the game's own thread:
/// time is stepped, and each request is on its way for a while.
/// </summary>
sealed class Intent : IDisposable
{
    /// <summary>People see, decide and press: what has changed within so many seconds they haven't seen.</summary>
    const double Unseen = 0.3;

    /// <summary>The picture may change in the very frame.</summary>
    const double AFrame = 0.06;

    /// <summary>A press takes up to so many seconds longer, and what it asks for leaves within some more.</summary>
    const double Hesitates = 0.1, Follows = 0.5;

    const double MostWavering = 2.5;

    /// <param name="IsAnswer">It is about what he has pointed at before, or what a question names.</param>
    sealed record Touch(Vector2? At, HashSet<Aim> Meant, bool IsAnswer, string Question, bool LaysOut, int Letters, double Until)
    {
        /// <summary>Of those whom he meant, as the game knew them when it asked: the server may have given one away since.</summary>
        public HashSet<uint> Numbers { get; } = [];
    }

    // Whatever the player does goes through one of these.
    static readonly string[] hands = [nameof(UiInput), nameof(WorldInput), nameof(OpenWindows)];

    readonly Player player;
    readonly Action<string> tell;
    readonly Random random;
    readonly Queue<(ushort Opcode, Touch? By)> sent = [];
    readonly HashSet<Aim> pointedAt = [];
    readonly SortedSet<AimKind> judged = [];
    WorldServices? heard;
    Touch? last;

    /// <param name="tell">Gets each request that hit another one.</param>
    public Intent(Player player, int seed, Action<string> tell)
    {
        if (player.Practice.Servers.Switches.RequestDelay == 0)
            throw new ArgumentException("Without RequestDelay the servers answer before anybody knows what was meant");
        (this.player, this.tell, random) = (player, tell, new(seed));
        Meaning = new(player);
        player.Practice.Servers.Answered = Judge;
    }

    public Meaning Meaning { get; }

    /// <summary>Seconds from one step to the next: quick hands don't wait for answers.</summary>
    public double Rest => 0.06 + 0.34 * random.NextDouble();

    public void Dispose()
    {
        player.Practice.Servers.Answered = null;
        heard?.RequestSent -= Remember;
        // Whoever misses a kind here looks for a name that has changed.
        player.Say($"known and hit: {string.Join(", ", judged)}");
    }

    /// <summary>He has left everything that he pointed at.</summary>
    public void Forget() => pointedAt.Clear();

    /// <summary>He turns to something else: what is asked from now on isn't for his last press.</summary>
    public void TurnAway() => last = last == null ? null : last with { Until = 0 };

    /// <summary>Looks at something for as long as people do before they press it.</summary>
    /// <param name="to">Where he carries it. People and letters stay, and aren't chosen by that.</param>
    public async Task Consider(Vector2 at, Vector2? to = null)
    {
        var letters = Meaning.Letters;
        var meant = await Look(() => Meaning.At(at).Where(aim => to == null || to == at || IsExpected(aim)));
        Begin(at, meant, Meaning.IsAnswer(at), to is { } end && Meaning.QuickPlaceAt(end) >= 0, letters);
    }

    /// <summary>Before he presses a key.</summary>
    public async Task Consider(Key key) => Begin(null, await Look(() => [.. Meaning.Asked(), .. Meaning.Pet()]), key == Key.Enter, laysOut: false);

    /// <summary>Quick hands know already what is there.</summary>
    public void Press(Vector2 at) => Begin(at, Meaning.At(at), Meaning.IsAnswer(at), laysOut: false);

    async Task<List<Aim>> Look(Func<IEnumerable<Aim>> look)
    {
        var seen = new List<(double At, Aim[] What)> { (Clock.Real, [.. look()]) };
        var end = Clock.Real + Unseen + Hesitates * random.NextDouble();
        // Now and then he wavers, and has just made up his mind when something else comes.
        var wavers = seen[0].What.Length > 0 && random.Next(3) == 0 ? Clock.Real + MostWavering : 0;
        while (Clock.Real < Math.Max(end, wavers))
        {
            await player.Frames(1);
            seen.Add((Clock.Real, [.. look()]));
            if (wavers > 0 && !seen[^1].What.SequenceEqual(seen[^2].What))
                (end, wavers) = (Clock.Real + Unseen * random.NextDouble() / 2, 0);
        }
        var noticed = Clock.Real - Unseen;
        return [.. seen.Where(each => each.At > noticed - AFrame).SelectMany(each => each.What.Where(aim => IsExpected(aim) || each.At < noticed + AFrame))];
    }

    /// <param name="letters">How many he had when he began to look.</param>
    void Begin(Vector2? at, IEnumerable<Aim> meant, bool isAnswer, bool laysOut, int? letters = null)
    {
        if (WorldSteps.World?.Services is { } services && services != heard)
        {
            heard?.RequestSent -= Remember;
            (heard = services).RequestSent += Remember;
            sent.Clear();
        }
        // Where he has just sent one away, the next moves up into the place that he pressed.
        if (last?.At is { } before && Meaning.Letters < last.Letters)
            pointedAt.UnionWith(Meaning.At(before));
        last = new(at, [.. meant], isAnswer, isAnswer ? Meaning.Question() : "", laysOut, letters ?? Meaning.Letters, Clock.Real + Follows);
        pointedAt.UnionWith(last.Meant);
    }

    // In his bag nobody but he himself moves things: he knows what comes there.
    static bool IsExpected(Aim aim) => aim.Kind == AimKind.Thing;

    /// <summary>Automatic potions, a bag that tidies itself and answers that ask for more come from elsewhere.</summary>
    static bool IsByHand => Array.Exists(hands, System.Environment.StackTrace.Contains);

    void Remember(ushort opcode)
    {
        if (!Aims.Counts(opcode))
            return;
        var by = last != null && Clock.Real <= last.Until && IsByHand ? last : null;
        by?.Numbers.UnionWith(Meaning.NumbersOf(by.Meant));
        // A box may be gone by now, and show what lay below it.
        if (by?.At is { } at && by.Meant.Any(IsExpected))
            by.Meant.UnionWith(Meaning.At(at).Where(IsExpected));
        sent.Enqueue((opcode, by));
    }

    // Requests arrive in the order in which they left.
    void Judge(ServerClient client, Packet request, IReadOnlyList<Aim> aims)
    {
        Touch? press = null;
        while (sent.TryDequeue(out var next))
            if (next.Opcode == request.Opcode)
            {
                press = next.By;
                break;
            }
        if (request.Opcode == HotkeyProtocol.SaveRequest)
            Meaning.Lay(client, request.GetBytes(), byHand: press is { LaysOut: true });
        if (press == null)
            return;
        foreach (var hit in aims)
        {
            var meant = (press.Meant.Any(each => each.Kind == hit.Kind) || !press.IsAnswer ? press.Meant : pointedAt).Where(each => each.Kind == hit.Kind).ToList();
            if (meant.Contains(hit))
                judged.Add(hit.Kind);
            var isKnown = request.Opcode is ActionProtocol.ActionRequest or CosProtocol.UnsummonRequest or CosProtocol.TerminateRequest && press.Numbers.Contains(BinaryPrimitives.ReadUInt32LittleEndian(request.GetBytes().AsSpan()[^sizeof(uint)..]));
            if (meant.Count > 0 && !meant.Contains(hit) && !isKnown && !press.Question.Contains(hit.Which))
                tell($"he meant {string.Join(" or ", meant)}, but 0x{request.Opcode:X4} {Convert.ToHexString(request.GetBytes())} hit {hit}");
        }
    }
}
