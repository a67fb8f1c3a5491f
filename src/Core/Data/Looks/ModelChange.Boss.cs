namespace ZyrMobile.Data;

/// <summary>Bosses that change their form in a fight.</summary>
static partial class ModelChange
{
    /// <summary>The form changes once the boss has shown its change, or at once with the action shown anew.</summary>
    public const uint ActBefore = 1000, ActAfter = 1001;

    const int FormOne = 5, FormTwo = 6;

    public static string? FirstForm(string? column) => FormModels(column)?[0];

    /// <summary>The form that a kind of model change means.</summary>
    public static int FormOf(int value) => value switch { FormOne => 1, FormTwo => 2, _ => 0 };

    public static string? FormPath(RefObject? record, int form) =>
        form >= 0 && form < record?.Models?.Length ? record.Models[form] : null;

    /// <summary>The model that a boss shows in a form: its first where it lacks that one.</summary>
    public static string? SpawnForm(RefObject record, int form) => FormPath(record, form) ?? record.ModelPath;

    /// <summary>What an action's motions say about the change.</summary>
    public static uint ActR(SkillAniSet? set) => set is { ActReady: [var first, ..] } ? first : 0;

    /// <summary>When one boss changes its form.</summary>
    public sealed class BossForm
    {
        bool isPending, isReady, waits;

        public int Form { get; set; }
        public uint Skill { get; private set; }

        /// <param name="actR">What the action's motions say about the change.</param>
        public void ActionStarted(uint actR, uint skillId, bool hasMsch, int mschKind)
        {
            if (actR is ActBefore or ActAfter)
                (Skill, isPending, waits, isReady) = (skillId, true, actR == ActBefore, actR == ActAfter);
            if (hasMsch && FormOf(mschKind) is not 0 and var form)
                Form = form;
        }

        public void DecoEnded(uint actR) => isReady |= actR != 0;

        public void BuffStarted(uint actR) => isReady &= actR == 0;

        /// <summary>True when the form changes now.</summary>
        /// <param name="replay">The action is to be shown again by the new form.</param>
        public bool Tick(out bool replay)
        {
            var now = isPending && isReady;
            replay = now && !waits;
            if (now)
                isPending = waits = false;
            return now;
        }
    }
}
