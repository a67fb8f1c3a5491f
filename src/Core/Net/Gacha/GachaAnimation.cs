/*
 * Runs a roll as four timers on a clock that moves only when Advance is called. Play starts the
 * timers for pictures, draw and effect. At 4000 ms the draw timer ends the pictures and calls the
 * stage's Draw; at 4200 ms the effect ends and reads Won, so the owner must have set it by then
 * for the success sheet to follow. Without a stage the timers and properties run all the same.
 */
using System.Globalization;

namespace ZyrMobile.Net;

/// <summary>
/// The roll of a gacha machine. Four seconds after its beginning the server is asked; the effect runs a little longer, and
/// who has won by its end sees one more. Every roll begins anew, however the last one ended. Times are milliseconds.
/// </summary>
public sealed class GachaAnimation(IGachaStage? stage)
{
    public const int RollStepMs = 100, DrawDelayMs = 4000, EffectStepMs = 100, SuccessStepMs = 100;
    /// <summary>
    /// Added frame times can fall just short of a due time: at 99.6 ms, what is due at 100 still
    /// fires.
    /// </summary>
    public const double DueSlackMs = 0.5;
    public const int RollLastFrame = 20, EffectEndCounter = 40;
    public const string RollOriginal = @"interface\game\gacha_roll_original.ddj", EffectFirst = @"interface\game\ga_effect_01.ddj";

    // The second name is misspelt in the game's files.
    public const string Prepare = @"interface\alchemy\alcm_effect_prepare.ddj", Success = @"interface\game\ga_effect_sucess.ddj";
    public const int PrepareCell = 64, PrepareFrames = 16, SuccessCellWidth = 64, SuccessCellHeight = 81, SuccessFrames = 15;
    public const int SuccessFirstFrame = 1, SuccessLastFrame = 14;

    /// <summary>After a long standstill the rest is left out.</summary>
    public const int MaxFiresPerStep = 200;

    // Those that are due at once go in this order.
    const int RollTimer = 0, DrawTimer = 1, EffectTimer = 2, SuccessTimer = 3;

    static readonly string[] rollPictures = [.. Enumerable.Range(0, RollLastFrame / 2 + 1).Select(static i => string.Create(CultureInfo.InvariantCulture, $@"interface\game\gacha_roll{2 * i:0000}.ddj"))];
    static readonly string[] effectPictures = [.. Enumerable.Range(1, 20).Select(static i => string.Create(CultureInfo.InvariantCulture, $@"interface\game\ga_effect_{i:00}.ddj"))];

    /// <summary>
    /// Indexed by the timer constants, so both must keep the same order.
    /// </summary>
    static readonly int[] periods = [RollStepMs, DrawDelayMs, EffectStepMs, SuccessStepMs];

    /// <summary>
    /// When each timer fires next, on the clock of now; null while it is stopped.
    /// </summary>
    readonly double?[] due = new double?[4];
    double now;
    int effectSteps;

    /// <summary>What a roll shows, beside its sheets.</summary>
    public static IEnumerable<string> Pictures => [RollOriginal, .. rollPictures, .. effectPictures];

    /// <summary>
    /// The even number of the next picture; after 20 it stands at 22 until the next step takes it
    /// back to 0.
    /// </summary>
    public int RollFrame { get; private set; }
    public int EffectFrame { get; private set; } = 1;

    /// <summary>What the server answered, as far as it is known.</summary>
    public bool Won { get; set; }
    public bool DecoIsSuccess { get; private set; }
    public int DecoFrame { get; private set; }
    public int DecoFrames { get; private set; } = PrepareFrames;
    public bool DecoVisible { get; private set; }

    /// <summary>
    /// Ends with the draw, while Running lasts until the effect and a success sheet are over.
    /// </summary>
    public bool Rolling => due[RollTimer] != null;
    public bool Running => Array.Exists(due, static time => time != null);

    public void Reset()
    {
        Stop();
        ShowPrepare();
        ShowDeco(false);
        stage?.Roll(RollOriginal);
    }

    public void Play()
    {
        // Also ends a success sheet of the last roll, whose timer nothing below would restart.
        Stop();
        (Won, EffectFrame, effectSteps) = (false, 1, 0);
        ShowPrepare();
        ShowDeco(true);
        Start(RollTimer);
        Start(DrawTimer);
        Start(EffectTimer);
    }

    public void Stop() => Array.Clear(due);

    public void Advance(double seconds)
    {
        if (!double.IsFinite(seconds) || seconds <= 0)
            return;
        var target = now + seconds * 1000;
        // A whole winning roll takes 97 fires: 40 pictures, 1 draw, 42 of the effect and 14 of the
        // success sheet.
        for (var fires = 0; fires < MaxFiresPerStep && Next() is var timer and >= 0 && due[timer] <= target + DueSlackMs; fires++)
        {
            // The clock stands at the due time while a timer fires, so one started there counts
            // from that moment and not from the end of the step.
            now = due[timer]!.Value;
            // Set before firing, so that a stop or restart made while it fires stands.
            due[timer] += periods[timer];
            Fire(timer);
        }
        // The slack may have carried the clock past the target; it must not go back. Timers still
        // overdue after the limit then move up to now, which drops their backlog.
        now = Math.Max(now, target);
        for (var timer = 0; timer < due.Length; timer++)
            if (due[timer] < now)
                due[timer] = now;
    }

    void Start(int timer) => due[timer] = now + periods[timer];

    /// <summary>The timer that is due first; −1 when none runs.</summary>
    int Next()
    {
        var next = -1;
        // Only an earlier time replaces the one found, so among equals the lowest number wins: at
        // 4000 ms picture, draw, effect.
        for (var timer = 0; timer < due.Length; timer++)
            if (due[timer] != null && (next < 0 || due[timer] < due[next]))
                next = timer;
        return next;
    }

    void Fire(int timer)
    {
        switch (timer)
        {
            case RollTimer:
                if (RollFrame > RollLastFrame)
                    RollFrame = 0;
                stage?.Roll(rollPictures[RollFrame / 2]);
                RollFrame += 2;
                break;
            case DrawTimer:
                (due[RollTimer], due[DrawTimer]) = (null, null);
                stage?.Draw();
                stage?.Roll(RollOriginal);
                break;
            case EffectTimer:
                StepEffect();
                break;
            case SuccessTimer when DecoFrame != SuccessLastFrame:
                StepDeco();
                break;
            case SuccessTimer:
                due[SuccessTimer] = null;
                ShowDeco(false);
                ShowPrepare();
                break;
        }
    }

    void StepEffect()
    {
        stage?.Effect(effectPictures[EffectFrame - 1]);
        // Of the 41 steps counted 0 to 40, 22 rest, so 19 lead from picture 1 to 20, the last one.
        // The end and the rests must change together.
        if (effectSteps <= EffectEndCounter)
        {
            // Two of the pictures rest for a while.
            if (effectSteps is not (>= 7 and <= 15 or >= 23 and <= 35))
                EffectFrame++;
            effectSteps++;
            StepDeco();
            return;
        }
        due[EffectTimer] = null;
        (EffectFrame, effectSteps) = (1, 0);
        stage?.Effect(EffectFirst);
        ShowDeco(false);
        if (!Won)
            return;
        (DecoIsSuccess, DecoFrame, DecoFrames) = (true, SuccessFirstFrame, SuccessFrames);
        // Frames 1 to 14 follow, 100 ms each; the timer's 14th fire hides the sheet.
        stage?.DecoSheet(Success, SuccessCellWidth, SuccessCellHeight, DecoFrames, DecoFrame);
        ShowDeco(true);
        Start(SuccessTimer);
    }

    void StepDeco()
    {
        DecoFrame = (DecoFrame + 1) % DecoFrames;
        stage?.DecoFrame(DecoFrame);
    }

    void ShowPrepare()
    {
        (DecoIsSuccess, DecoFrame, DecoFrames) = (false, 0, PrepareFrames);
        stage?.DecoSheet(Prepare, PrepareCell, PrepareCell, DecoFrames, DecoFrame);
    }

    void ShowDeco(bool visible)
    {
        DecoVisible = visible;
        stage?.Deco(visible);
    }
}
