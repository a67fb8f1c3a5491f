/*
 * Opens a practice run and the game on its data folder, then drives frames in a single loop until
 * the game quits, the frame limit is reached or a journey has ended. A journey is started just
 * before that loop and never awaited by it; the loop looks at its task before each frame. Its
 * failures end up as a false result, from which the exit code is made. Without a journey a person
 * plays, and only quitting or the frame limit ends the loop.
 */
using System.Collections.Concurrent;
using ZyrMobile.App;
using ZyrMobile.Stage;
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Practice.Play;

/// <summary>Runs the game on the practice world, played by a person or by a journey.</summary>
public static class GameRun
{
    /// <summary>Frames a second without a display, as a player would have them.</summary>
    const int UnseenFrameRate = 60;

    /// <summary>Drawing costs most without a graphics card, and a journey looks only at its own pictures.</summary>
    const int UnseenDrawEvery = 30;

    public static int Play(PlayOptions options)
    {
        // Null means that a person plays; most of the choices below hang on it.
        var journey = options.Journey == null ? null : Named<Journey>.Find(options.Journey);
        using var practice = new PracticeRun($"{(journey == null ? PracticeRun.ForPeople : journey.Servers)},Seed={options.Seed},{options.Servers}",
            afresh: journey != null && !options.Again, installed: journey?.IsInstalled ?? true, signed: journey?.IsSigned ?? false, options.Place, options.Join, options.Phone);
        // This has to come before the program is opened on the same folder. With Again the folder
        // stays as the last run left it, so it is neither made afresh nor prepared.
        if (!options.Again)
            journey?.Prepare(practice);
        // Journeys find everybody as they expect him.
        if (journey == null && !practice.IsGuest)
            practice.KeepAccounts(goOn: options.Again || options.Place != null);
        ZyrFrameProbe.On = options.Probe;
        ZyrFrameProbe.LongFrameMs = options.LongFrameMs ?? ZyrFrameProbe.LongFrameMs;
        // The pattern also holds for no journey at all, so Local is false for a signed journey
        // alone.
        using var host = GameProgram.Open(new(GameProgram.Name, options.Width, options.Height, options.Headless, options.Phone,
            Local: journey is not { IsSigned: true }, practice.DataFolder));
        // The nearest that a player can choose; without a wish, what he chose last.
        if (options.Scale is { } scale)
        {
            // Takes the quality whose scale is least far from the wish; of two equally near ones
            // the lower index wins.
            ZyrOptions.Current.RenderQuality = (byte)Enumerable.Range(0, ZyrSettings.QualityNames.Count).MinBy(quality => MathF.Abs(ZyrSettings.RenderScale(quality) - scale));
            ZyrSettings.Apply();
        }
        // At 60 frames a second, drawing every 30th makes two drawn frames a second; a person and
        // a probe get each frame drawn.
        if (options.Headless)
            (host.TargetFrameRate, host.DrawEvery) = (UnseenFrameRate, journey == null || options.Probe ? 1 : UnseenDrawEvery);

        // Counted from the present frame, not from zero; a limit of 0 or less means none.
        var last = options.Frames > 0 ? Clock.Frame + options.Frames : int.MaxValue;
        var player = new Player(host, options.Shots, practice) { DiesAt = options.DieAt, Seed = options.Seed, Minutes = options.Minutes, TakesItsTime = options.Probe || journey?.TakesItsTime == true };
        // Runs the journey up to its first unfinished await before the loop makes a frame.
        var arrived = journey == null ? null : Go(journey, player);
        while (!host.IsQuitting && Clock.Frame < last && arrived is not { IsCompleted: true })
            if (player.Steps is { } steps)
                steps.Frame();
            else
                host.Frame();
        host.End();
        // 0 is success: the player quit by intent, nobody sent a journey, or the journey returned
        // true. One that the frame limit cuts off is not completed and gives 1.
        return player.HasQuit && host.IsQuitting || arrived is null or { IsCompletedSuccessfully: true, Result: true } ? 0 : 1;
    }

    /// <summary>
    /// Turns a failure into false after a last picture. Should that picture fail too, the task
    /// itself fails, which the exit code counts as lost as well.
    /// </summary>
    static async Task<bool> Go(Journey journey, Player player)
    {
        // Hear may be called on whichever thread writes the log, hence a concurrent queue.
        var gaps = new ConcurrentQueue<string>();
        Log.Written += Hear;
        try
        {
            await journey.Go(player);
            // Looked at only after the last step, so a journey that went well is still lost if a
            // layout had gaps on its way.
            if (!gaps.IsEmpty)
                throw new InvalidOperationException($"windows lack controls:\n{string.Join("\n", gaps)}");
            player.Say($"{journey.Name}: arrived");
            return true;
        }
        catch (Exception failure)
        {
            await player.Picture("lost");
            player.Say($"{journey.Name}: lost, {failure.Message}");
            return false;
        }
        finally
        {
            // Log.Written would otherwise go on calling Hear after the journey is over.
            Log.Written -= Hear;
        }

        void Hear(LogLevel level, string text, Exception? cause)
        {
            if (text.EndsWith(LayoutGaps.Outcome, StringComparison.Ordinal))
                gaps.Enqueue(text);
        }
    }
}
