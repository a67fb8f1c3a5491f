/*
 * Turns a line such as "press" and a control's name into input through the player, or into a
 * direct call on the world's services. Do splits off the verb, finds the target, writes the line
 * down, acts, rests, and waits for the world if the step led away from it. With an Intent,
 * presses, drags and keys are first announced to it, so that the requests that follow can be
 * compared with what was meant. Meet and WalkUp serve the one verb that needs several tries.
 */
using System.Globalization;
using ZyrMobile.Data;

namespace ZyrMobile.Practice.Play;

/// <summary>Does steps that are written as a line each, so that a way can be gone again. Each is written down before it is done.</summary>
sealed class Hand(Player player, Intent? intent = null)
{
    const double Rest = 0.4, Walk = 1.5, LongestWalk = 20;

    /// <summary>Farther away, others stand between.</summary>
    const float Near = 60;
    const int MostTaps = 4;

    /// <summary>
    /// Stands between the two control names of a drag or swap; whoever builds such a step must use
    /// it, since Do splits by it.
    /// </summary>
    public const string Onto = " => ";

    /// <summary>Drags one thing onto another, and uses what lies in the first place before the server has answered.</summary>
    public const string Swap = "swap";

    /// <returns>False when it can't be done now.</returns>
    public async Task<bool> Do(string step)
    {
        // Ends the time in which requests count for the previous press. Steps that announce no new
        // one, such as "hold", "open" or "select", thus leave their requests unjudged.
        intent?.TurnAway();
        // Splits at the first space only, because names of controls may hold spaces themselves:
        // "press /UI/Item menu" gives "press" and "/UI/Item menu".
        var (verb, what) = step.Split(' ', 2) is [var first, var rest] ? (first, rest) : (step, "");
        switch (verb)
        {
            case "press" or "twice":
                // The target is looked up before the step is written down, so a step that can't be
                // done leaves no line. The point also stays fixed while Consider lets time pass:
                // the press lands there even if something else has moved in.
                if (Controls.Find(what)?.Point is not { } point)
                    return false;
                player.Say(step);
                if (intent != null)
                    await intent.Consider(point);
                await (verb == "press" ? player.Tap(point) : player.TapTwice(point));
                break;
            case "hold":
                if (Controls.Find(what)?.Point is not { } held)
                    return false;
                player.Say(step);
                player.Host.Window.Script.MouseButton(held, down: true);
                // Twice the threshold, so that the press surely counts as a long one.
                await player.Pause(2 * WorldInput.LongPressSeconds);
                player.Host.Window.Script.MouseButton(held, down: false);
                break;
            case "drag" or Swap:
                if (what.Split(Onto) is not [var from, var to] || Controls.Find(from)?.Point is not { } begin || Controls.Find(to)?.Point is not { } end)
                    return false;
                player.Say(step);
                if (intent != null)
                    await intent.Consider(begin, end);
                // A swap moves in a single frame, to leave the server as little time as possible
                // before the taps that follow.
                await player.Drag(begin, end, frames: verb == Swap ? 1 : 4);
                if (verb != Swap)
                    break;
                // Press records the meaning at once, where Consider would wait and give the answer
                // time to arrive. The taps go to the old point, whatever lies there now.
                intent?.Press(begin);
                await player.TapTwice(begin);
                break;
            case "key":
                player.Say(step);
                var key = Enum.Parse<Key>(what);
                // The key is announced before it is pressed, since requests are matched only to a
                // touch that was begun earlier.
                if (intent != null)
                    await intent.Consider(key);
                await player.Press(key);
                break;
            case "open":
                player.Say(step);
                WorldSteps.World?.Services.OpenMenu(what);
                break;
            case "type":
                player.Say(step);
                await player.Type(what);
                break;
            case "walk":
                player.Say(step);
                // In hundredths of the window.
                var at = what.Split(' ').Select(static part => int.Parse(part, CultureInfo.InvariantCulture) / 100f).ToArray();
                // "walk 50 25" in a window of 1280 by 800 taps at 640, 200.
                var place = new Vector2(at[0] * player.Host.Window.Width, at[1] * player.Host.Window.Height);
                // A window may lie there.
                intent?.Press(place);
                await player.Tap(place);
                break;
            case "size":
                player.Say(step);
                var size = what.Split(' ').Select(static part => int.Parse(part, CultureInfo.InvariantCulture)).ToArray();
                player.Host.Window.Resize(size[0], size[1]);
                break;
            case "wait":
                player.Say(step);
                await player.Pause(int.Parse(what, CultureInfo.InvariantCulture));
                break;
            case "select":
                // Takes the first one of that name; false if nobody bears it now.
                if (VillageSteps.Everybody().Find(one => one.DisplayName == what) is not { } somebody)
                    return false;
                player.Say(step);
                WorldSteps.World!.Services.Select(somebody.UniqueId);
                break;
            case "meet":
                if (VillageSteps.Nearest(uint.Parse(what, CultureInfo.InvariantCulture), float.MaxValue) is not { } one)
                    return false;
                player.Say(step);
                await Meet(one);
                break;
            default:
                throw new ArgumentException($"Nobody knows how to \"{step}\"");
        }
        // With an Intent the rest is random, from 0.06 up to 0.4 seconds, so the next step may
        // come before the answer to this one.
        await player.Pause(intent?.Rest ?? Rest);
        // A step may lead to another place.
        if (WorldSteps.World is not { IsReady: true } || ZyrLoadingScreen.Current != null)
            await player.SeeWorld("the world shows again");
        // True says that the step was carried out, not that it had an effect: "meet" ends here
        // even when no try succeeded.
        return true;
    }

    async Task Meet(ZyrEntity one)
    {
        if (VillageSteps.Away(one) > Near)
            await WalkUp(one);
        // Up to four tries, ended early when the other one is gone, a window of an NPC is open or
        // there is no world. NPCs and portals are tapped first and selected directly from the
        // second try on; others are tapped at alternating heights, 0 and 0.4 of Height552.
        for (var i = 0; i < MostTaps && !one.Gone && WorldSteps.World is { Services.NpcWindow: not { IsOpen: true } }; i++)
        {
            Scene.Current.First<ZyrCameraRig>()?.TurnToward(one.Position);
            await player.Pause(Rest);
            // A pet may stand before whoever has something to say.
            if (i > 0 && one.Kind is SpawnKind.Npc or SpawnKind.Portal)
                WorldSteps.World.Services.Select(one.UniqueId);
            else if (VillageSteps.SeenAt(one, i % 2 * one.Height552 * 0.4f) is { } place)
                await player.Tap(place);
            await player.Pause(Walk);
            // For other kinds no window is awaited: being selected is enough.
            if (one.Kind is not (SpawnKind.Npc or SpawnKind.Portal) && ZyrNameplates.SelectedUid == one.UniqueId)
                return;
        }
    }

    async Task WalkUp(ZyrEntity one)
    {
        WorldSteps.World!.Services.WalkTo(one.Position);
        // Gives the walk time to begin, as the loop below would end at once while IsMoving is
        // still false.
        await player.Pause(Walk);
        // Stops on arrival within Near, on standing still, when the target is gone or after
        // LongestWalk seconds; Meet goes on trying in each case.
        for (var end = Clock.Real + LongestWalk; Clock.Real < end && VillageSteps.Me.IsMoving && !one.Gone && VillageSteps.Away(one) > Near;)
            await player.Frames(1);
    }
}
