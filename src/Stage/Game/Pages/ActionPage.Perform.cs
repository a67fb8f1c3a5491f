using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// What the actions do, from the page, from keys and from bars.
public sealed partial class ActionPage
{
    /// <summary>An action was asked for, also one that was refused.</summary>
    public static event Action<uint>? CommandPerformed;

    /// <summary>False for actions that may not be done here.</summary>
    public static Func<uint, bool>? MayPerform { get; set; }

    /// <summary>Does what the page doesn't do itself; false for what nobody knows.</summary>
    public Func<uint, bool>? ExternalAction { get; set; }

    /// <summary>The player can't do anything now.</summary>
    public Func<bool>? Refused { get; set; }
    public FortressReturnClock? FortressClock { get; set; }

    /// <summary>The fortress of the player's guild, 0 for none.</summary>
    public Func<uint>? MyFortress { get; set; }

    /// <summary>The marks over his own head.</summary>
    public Func<byte>? MarkByte { get; set; }

    public void Perform(uint id)
    {
        if (MayPerform != null && !Handlers.Ask(MayPerform, id, true, "to allow an action"))
            return;
        Do(id);
        Handlers.Run(CommandPerformed, id, "after an action");
    }

    void Do(uint id)
    {
        if (context.World is not { } world || Refused != null && Handlers.Ask(Refused, true, "to allow an action"))
            return;
        Handlers.Run(() => ZyrGameGuideFeature.Trigger(EventGuideTable.KindAction, id), "to explain an action");
        switch (id)
        {
            case ActionProtocol.WalkRun:
                world.Send(ActionProtocol.WalkRunRequest(running: world.Player is not { Walking: true }));
                break;
            case ActionProtocol.Trace:
                if (!world.ActionBusy)
                    world.Send(ActionProtocol.TraceRequest(world.Target?.UniqueId ?? 0));
                break;
            case ActionProtocol.AutoRun:
                break;
            case ActionProtocol.Helper:
                if (world.Me is { } me)
                    world.Send(ActionProtocol.HelperToggle(Handlers.Ask(MarkByte, me.AutoInvestExp, "to tell his marks")));
                break;
            case ActionProtocol.FortressReturn:
                ReturnToFortress(world);
                break;
            case ActionProtocol.FreePvp when BrenxLookOptions.FreePvpActionDropped:
                break;
            default:
                if (ActionProtocol.Emotion(id) is { } emotion)
                    world.Send(emotion);
                else if (ExternalAction != null)
                    Handlers.Ask(ExternalAction, id, false, "to do an action");
                break;
        }
    }

    void ReturnToFortress(WorldServices world)
    {
        var fortress = Handlers.Ask(MyFortress, 0u, "to tell the player's fortress");
        if (ActionProtocol.FortressReturnRequestFor(fortress, FortressClock?.Seconds ?? 0, out var message) is { } request)
            world.Send(request);
        else
            world.Notice(context.Text(ActionProtocol.FortressMessageKey(message), ""));
    }
}
