using System.Globalization;
using System.Text;

namespace ZyrMobile.Stage;

/// <summary>How models were built over some time.</summary>
sealed class BuildStats(string[] names)
{
    readonly double[] partMs = new double[names.Length];
    readonly long[] partCalls = new long[names.Length];
    Tally queued, atSpawn, budget, spent, built, left;
    int atFloor, atCap, mostPending;

    public void Call(int part) => partCalls[part]++;
    public void Charge(int part, double ms) => partMs[part] += ms;
    public void Model(bool fromQueue, double ms) => (fromQueue ? ref queued : ref atSpawn).Add(ms);

    public void Queue(double budgetMs, double spentMs, int models, int waiting, int pending, bool floor, bool cap)
    {
        budget.Add(budgetMs);
        spent.Add(spentMs);
        built.Add(models);
        left.Add(waiting);
        mostPending = Math.Max(mostPending, pending);
        atFloor += floor ? 1 : 0;
        atCap += cap ? 1 : 0;
    }

    public void Clear()
    {
        Array.Clear(partMs);
        Array.Clear(partCalls);
        queued = atSpawn = budget = spent = built = left = default;
        atFloor = atCap = mostPending = 0;
    }

    public string Describe()
    {
        var total = queued.Count + atSpawn.Count;
        var text = new StringBuilder();
        Write($"built {total} (from the queue {queued.Count}");
        if (queued.Count > 0)
            Write($": avg {queued.Average:0.00} ms, max {queued.Most:0.0} ms a model");
        Write($"; at the spawn {atSpawn.Count}");
        if (atSpawn.Count > 0)
            Write($": avg {atSpawn.Average:0.00} ms, max {atSpawn.Most:0.0} ms, the model alone");
        Write($");");
        if (total > 0)
        {
            Write($" the steps by total ms (total, ms a model, calls a model):");
            foreach (var part in Enumerable.Range(0, names.Length).Where(part => partCalls[part] > 0).OrderByDescending(part => partMs[part]))
                Write($" {names[part]} {partMs[part]:0.0} ({partMs[part] / total:0.00}, {(double)partCalls[part] / total:0.#});");
        }
        Write($" the queue: {budget.Count} frames with models to build");
        if (budget.Count > 0)
            Write($", budget avg {budget.Average:0.0} / max {budget.Most:0.0} ms (at the floor in {atFloor}, at the cap in {atCap}), spent avg {spent.Average:0.0} / max {spent.Most:0.0} ms, built avg {built.Average:0.0} / max {built.Most:0} a frame, left waiting (read) avg {left.Average:0.0} / max {left.Most:0}, pending most {mostPending}");
        return text.ToString();

        void Write(FormattableString part) => text.Append(part.ToString(CultureInfo.InvariantCulture));
    }

    struct Tally
    {
        double sum;

        public int Count { get; private set; }
        public double Most { get; private set; }
        public readonly double Average => Count == 0 ? 0 : sum / Count;

        public void Add(double value)
        {
            Count++;
            sum += value;
            Most = Math.Max(Most, value);
        }
    }
}
