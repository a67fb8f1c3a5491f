using ZyrMobile.Formats;
using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>How far the players of the server are in an event, as a bar and a count.</summary>
public sealed class ZyrServerEventWindow(WindowContext context) : GameWindow(context)
{
    // Numbers of the layout's controls.
    const int Gauge = 464, CountRoom = 586, CloseId = 9, TipArea = 8;

    const string File = "nifserverevent.2dt";
    const int Left = 244, Top = 65; // desktop pixels from the screen's upper right corner

    CosGauge? gauge;
    PcText? count;

    public uint EventId { get; private set; }
    public uint Value { get; private set; }
    public uint Max { get; private set; }

    public void Set(uint eventId, uint value, uint max)
    {
        (EventId, Max) = (eventId, max);
        SetValue(value);
    }

    public void SetValue(uint value)
    {
        Value = value;
        Changed();
    }

    protected override WindowFit? Centred => null;

    protected override PcWindow Build()
    {
        var controls = CommunityUi.LoadNif(File) ?? throw new FileNotFoundException($"{File} is missing");
        var window = PcLayoutBuilder.BuildNif(Context.Root, controls, static _ => "", Context.Scale);
        var root = window.Root;
        root.Owner.Name = "Server event";
        ZyrUi.Touchable(root);
        (root.AnchorMin, root.AnchorMax) = (Vector2.One, Vector2.One);
        root.AnchoredPosition = PcLayoutBuilder.Snap(new Vector2(-Left, -Top) * Context.Scale);
        ScreenSpace.Of(Context.Root).Claim(ScreenPlace.Scores, root);
        return window;
    }

    protected override void Built(PcWindow window)
    {
        gauge = CosGauge.Of(window.ById.GetValueOrDefault(Gauge));
        count = window.ById.GetValueOrDefault(CountRoom)?.Owner.GetBelow<PcText>(inactiveToo: true);
        window.ButtonById(CloseId)?.Clicked += Close;
        if (window.ById.GetValueOrDefault(TipArea) is not { } area)
            return;
        ZyrUi.Touchable(area);
        ControlTip.On(area, () => Context.Text(ServerEventProtocol.NameKey(EventId)), Context.Scale, blockClick: false);
    }

    protected override void Redraw(PcWindow window)
    {
        gauge?.Set(ServerEventProtocol.Fill(Value, Max));
        count?.Text = ServerEventProtocol.Count(Value, Max);
    }
}
