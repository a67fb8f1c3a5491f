/*
 * Keeps one character's errands: those he is on, with their progress, and those done for good.
 * QuestAnswers asks IsOpen before it lets him begin, changes Count as beasts fall or visits are
 * made, and ends a run through Drop or Finish. Each Run derives its state from Count and the
 * errand, and writes itself in one layout for both updates and the character's description.
 */
using KestravaSecurityApi;
using ZyrMobile.Net;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice.Servers;

/// <summary>The server's own book of somebody's errands.</summary>
public sealed class QuestLog
{
    const byte Running = 1, TaskDone = 2, SomebodyWaits = 8;

    readonly Dictionary<uint, Run> running = [];
    readonly HashSet<uint> done = [];

    /// <summary>One that he is on.</summary>
    internal sealed class Run(Errand errand)
    {
        public Errand Errand => errand;

        /// <summary>Beasts driven off, or visits made.</summary>
        public int Count { get; set; }
        public DateTime? EndsAt { get; init; }

        /// <summary>
        /// A visit has an errand count of 0 but still needs one visit, hence at least 1.
        /// </summary>
        public bool IsFulfilled => Count >= Math.Max(1, errand.Count);

        /// <summary>Who has to be seen next; 0 while beasts are.</summary>
        public uint Next => IsFulfilled ? errand.Ends : errand.Count > 0 ? 0 : errand.Goal;

        // The way back is a task of its own, unless the errand ends where it leads.
        bool HasWayBack => errand.Count > 0 || errand.Ends != errand.Goal;

        /// <summary>As updates have it behind the errand's number.</summary>
        public void Write(Packet packet)
        {
            // The number of parts stands in the upper four bits, and the lower ones say whether
            // the first is done. A hunt gives 0x20 on the way and 0x21 when fulfilled; a visit
            // that ends where it leads stays at 0x10.
            var parts = HasWayBack ? 2 : 1;
            packet.WriteUInt8Array([(byte)(parts << 4 | (IsFulfilled && HasWayBack ? 1 : 0)), 0,
                (byte)(QuestProgress.FlagStatus | QuestProgress.FlagTasks | QuestProgress.FlagNpcs | (EndsAt != null ? QuestProgress.FlagTime : 0))]);
            // Written only when the time flag above is set, and as seconds left, not as a moment.
            if (EndsAt is { } end)
                packet.WriteUInt32(QuestTime.Pack((long)(end - ServerTime.UtcNow).TotalSeconds));
            packet.WriteUInt8(Next == 0 ? Running : SomebodyWaits);
            // Has to match the number of tasks written next: the way back appears only once the
            // first task is done.
            packet.WriteUInt8(IsFulfilled && HasWayBack ? 2 : 1);
            WriteTask(1, errand.Task, IsFulfilled && HasWayBack, errand.Count > 0 ? [(uint)Count] : []);
            if (IsFulfilled && HasWayBack)
                WriteTask(2, errand.WayBack, isDone: false, []);
            packet.WriteUInt8(1);
            // While beasts are hunted nobody is next, so the giver is named instead.
            packet.WriteUInt32(Next == 0 ? errand.Giver : Next);

            void WriteTask(byte number, string key, bool isDone, uint[] values)
            {
                packet.WriteUInt8Array([number, isDone ? TaskDone : Running]);
                packet.WriteAscii(key);
                packet.WriteUInt8(values.Length);
                packet.WriteUInt32Array(values);
            }
        }
    }

    /// <summary>
    /// A live view: whoever drops runs while going through it should copy it first.
    /// </summary>
    internal IReadOnlyCollection<Run> All => running.Values;

    internal IReadOnlyCollection<uint> Done => done;

    internal Run? Find(Errand errand) => running.GetValueOrDefault(errand.Id);
    internal bool IsOpen(Errand errand) => !running.ContainsKey(errand.Id) && !done.Contains(errand.Id) && (errand.After == 0 || done.Contains(errand.After));
    internal bool Drop(uint id) => running.Remove(id);

    /// <summary>
    /// Checks nothing and replaces a run with the same number. Zero seconds mean no limit.
    /// </summary>
    internal Run Begin(Errand errand, int seconds) =>
        running[errand.Id] = new(errand) { EndsAt = seconds > 0 ? ServerTime.UtcNow.AddSeconds(seconds) : null };

    internal void Finish(Errand errand)
    {
        // One that repeats is not noted as done, so it is open again at once.
        running.Remove(errand.Id);
        if (!errand.Repeats)
            done.Add(errand.Id);
    }

    /// <summary>As the description of a character has it; its marks come afterwards.</summary>
    internal void Write(Packet description)
    {
        // Each count precedes its entries: two bytes for those done, one for those running.
        description.WriteUInt16(done.Count);
        description.WriteUInt32Array([.. done]);
        description.WriteUInt8(running.Count);
        foreach (var (id, run) in running)
        {
            description.WriteUInt32(id);
            run.Write(description);
        }
        description.WriteUInt8(0);
    }
}
