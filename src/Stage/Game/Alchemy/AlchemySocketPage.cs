using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Alchemy;

/// <summary>The page of the alchemy window that shows an item's sockets.</summary>
sealed class AlchemySocketPage
{
    const int Equipment = 70, Name = 68, Help = 354, Make = 56, Remove = 57, Gauge = 211, Ground = 71;
    const int EffectSide = 128, EffectColumns = 4;
    const uint White = 0xFFFFFFFF, Honor = 0xFFFF75F2, Sealed = 0xFFFFD953, Magic = 0xFF00EAFF;

    static readonly int[] socketIds = [83, 84, 85], closedIds = [73, 79, 80];

    readonly UiRect page;
    readonly AlchemySocketFlow flow;
    readonly WindowContext context;
    readonly ReinforceRules.Context rules;
    readonly PcSlot? equipment;
    readonly PcSlot?[] sockets = new PcSlot?[socketIds.Length];
    readonly UiRect?[] closed = new UiRect?[closedIds.Length];
    readonly PcText? name, help;
    readonly Button? make, remove;
    readonly CosGauge? gauge;
    readonly AlchemyEffect effect;

    public AlchemySocketPage(UiRect page, AlchemySocketFlow flow, WindowContext context, ReinforceRules.Context rules)
    {
        (this.page, this.flow, this.context, this.rules) = (page, flow, context, rules);
        equipment = Slot(Equipment, tapped: null);
        for (var i = 0; i < sockets.Length; i++)
        {
            var at = i;
            (sockets[i], closed[i]) = (Slot(socketIds[i], _ => flow.SocketTapped(at)), AlchemyUi.Child(page, closedIds[i]));
        }
        name = Text(Name, Alignment.MiddleLeft);
        help = Text(Help, Alignment.UpperLeft);
        help?.Wrap = true;
        make = Button(Make, AlchemyTips.SocketMakeButton, flow.MakeButton);
        remove = Button(Remove, AlchemyTips.SocketRemoveButton, flow.RemoveButton);
        gauge = CosGauge.Of(AlchemyUi.Child(page, Gauge));
        if (AlchemyUi.Child(page, Ground) is { } ground)
        {
            ZyrUi.Touchable(ground);
            ground.Owner.Add<ControlTap>().Tapped = flow.DropCursor;
        }
        effect = new(page, context.Scale, EffectSide, EffectColumns, AlchemySocketFlow.EffectFrames / EffectColumns,
            (AlchemySocketFlow.SheetInsert, false), (AlchemySocketFlow.SheetRemove, false));

        PcSlot? Slot(int id, Action<PcSlot>? tapped) => AlchemyUi.Child(page, id) is { } rect
            ? new(rect, 0, null, context.Scale, tapped) { BadgeLock = AlchemyData.BadgeLock, IsTarget = true } : null;

        PcText? Text(int id, Alignment align) =>
            AlchemyUi.Child(page, id) is { } rect ? CommunityUi.Label(rect, align) ?? AlchemyUi.Label(rect, "", context.Scale, align, Vector4.One) : null;

        Button? Button(int id, string tip, Action pressed)
        {
            if (AlchemyUi.Get<Button>(AlchemyUi.Child(page, id)) is not { } button)
                return null;
            AlchemyUi.GreyOut(button);
            button.Clicked += pressed;
            ControlTip.On((UiRect)button.Transform, () => context.Text(tip), context.Scale, blockClick: true);
            return button;
        }
    }

    public bool IsShown { set => page.Owner.ActiveSelf = value; }

    /// <summary>The socket below a point of the screen; −1 for none.</summary>
    public int SocketAt(Vector2 screen) => Array.FindIndex(sockets, socket => AlchemyUi.Contains(socket?.Rect, screen));

    public void ResetBadgeLocks() => PcSlot.ResetBadgeLocks([equipment, .. sockets]);

    public void Draw()
    {
        equipment?.Set(flow.Equipment, showCount: false);
        for (var i = 0; i < sockets.Length; i++)
        {
            sockets[i]?.Set(flow.Sockets[i].Stone, showCount: false);
            closed[i]?.Owner.ActiveSelf = !flow.Sockets[i].Punched;
        }
        name?.Text = flow.NameLine;
        name?.Color = HudKit.Argb(ColorOf(flow.Equipment));
        help?.Text = context.Say(flow.HelpKey, "");
        make?.Interactable = flow.MakeEnabled;
        remove?.Interactable = flow.RemoveEnabled;
        if (remove != null)
            ZyrUi.SetLabel(remove, context.Say(flow.RemoveKey, flow.RemoveKey));
    }

    /// <summary>Once a frame.</summary>
    public void DrawMotion()
    {
        gauge?.Set(flow.Gauge);
        effect.Show(flow.EffectSheet, flow.EffectFrame, flow.EffectSocket >= 0 ? sockets[flow.EffectSocket]?.Rect : null);
    }

    public void Dispose() => effect.Dispose();

    uint ColorOf(ZyrItem? item) =>
        item?.Ref?.Item is { Sealed: true } ? ReinforceRules.IsHonor(item, rules) ? Honor : Sealed
        : item is { MagParams.Count: > 0 } ? Magic
        : White;
}
