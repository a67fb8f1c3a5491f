using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// Lets the player look at what another one wears, where the server allows it: a button beside the target's window asks,
/// and the answer opens there. A press anywhere else closes it.
/// </summary>
public sealed class ZyrInspectFeature : WorldFeature
{
    UiRect? target, button, outside;
    SpritePicture buttonPicture = null!;
    InspectWindow? window;

    /// <summary>Where the target's window stood among the others before it was raised.</summary>
    int? targetIndex;

    // Who was asked about, and those about whom an answer may still come though nobody wants it any more.
    string? awaited;
    readonly HashSet<string> givenUp = [];

    public static ZyrInspectFeature? Current { get; private set; }

    bool IsOn => World.ServerConfig is { EnableInspectCharItems: true };

    float Scale => World.HudScale;

    /// <summary>Another player, while his window shows.</summary>
    ZyrEntity? Inspected => IsOn && target is { Owner.IsActive: true } && World.Target is { Gone: false, Kind: SpawnKind.Player } one && one != World.Player ? one : null;

    public override void Tick(float deltaTime)
    {
        if (!IsOn && button == null || !Build())
            return;
        var isOffered = Inspected != null;
        if (button!.Owner.ActiveSelf != isOffered)
            button.Owner.ActiveSelf = isOffered;
        if (window is not { IsOpen: true })
            return;
        if (isOffered)
            PlaceWindow();
        else
            window.Close();
    }

    protected override void Attached()
    {
        Current = this;
        On(InspectProtocol.Answer, OnAnswer);
        Listen(() => World.TargetChanged += OnTargetChanged, () => World.TargetChanged -= OnTargetChanged);
        Listen(() => World.Teleported += ForgetAll, () => World.Teleported -= ForgetAll);
    }

    protected override void Detached()
    {
        End();
        window?.Dispose();
        outside?.Owner.Destroy();
        button?.Owner.Destroy();
        (window, outside, button, target) = (null, null, null, null);
        Current = null;
    }

    bool Build()
    {
        if (button is { Owner.Gone: false })
            return true;
        target = World.HudRoot?.Owner.GetBelow<TargetWindowRef>(inactiveToo: true)?.Window?.Root;
        if (target?.ParentRect is not { } layer || World.Ui is not { } layouts)
            return false;
        var context = new WindowContext
        {
            Root = layer, Layouts = layouts, Text = key => World.Text(key, ""), Scale = Scale, Data = World.Data, Send = World.TrySend,
        };
        var ui = new TradeUi(layer, World.Data, layouts, context.Text, Scale)
        {
            MyLevel = () => World.Me?.Level ?? int.MaxValue,
            Equipped = slot => slot < InspectProtocol.EquipSlots ? World.Inventory?.Get(slot) : null,
        };
        window = new(context, ui, OnClosed);

        outside = ZyrUi.Cover(layer, "Inspect outside", window.Close);
        outside.Owner.ActiveSelf = false;

        button = ZyrUi.Rect(target, "GDR_TARGET_ITEM_INFO_BTN");
        buttonPicture = button.Owner.Add<SpritePicture>();
        button.Owner.Add<Button>(button => (button.Target, button.Transition) = (buttonPicture, Transition.None)).Clicked += Ask;
        ShowButton(isOpen: false);
        return true;
    }

    /// <summary>Beside the target's window, or beside this one while that stands there.</summary>
    void ShowButton(bool isOpen)
    {
        if (button is not { Owner.Gone: false })
            return;
        PcLayoutBuilder.Move(button, InspectProtocol.ButtonX + (isOpen ? InspectProtocol.WindowWidth : 0), 0, InspectProtocol.ButtonWidth, InspectProtocol.ButtonHeight, Scale);
        buttonPicture.Sprite = ZyrUiTextures.Sprite(isOpen ? InspectProtocol.CloseButton : InspectProtocol.OpenButton);
        buttonPicture.Color = buttonPicture.Sprite == null ? default : System.Numerics.Vector4.One;
    }

    void Ask()
    {
        if (window is { IsOpen: true })
            window.Close();
        else if (Inspected is { } other)
            awaited = World.TrySend(InspectProtocol.Request(other.Name)) ? other.Name ?? "" : null;
    }

    void OnAnswer(Packet packet)
    {
        // One that nobody waits for any more must not open a window, nor show in that of somebody else.
        if (awaited == null || window == null || InspectProtocol.Read(packet, World.Data) is not { } answer || givenUp.Remove(answer.Name) && answer.Name != awaited)
            return;
        awaited = null;
        if (Inspected is not { } other)
            return;
        // Nobody is seen through another body.
        window.Show(answer, other.Name == answer.Name && World.Data is { } data
            ? () => ZyrActors.BuildCharacter(data, other, skillLooks: ZyrModelChange.Of(other) != null) : null);
        if (!window.IsOpen)
            return;
        targetIndex ??= target!.Owner.Index;
        PcWindowFront.Raise(target!.Owner);
        outside!.Owner.ActiveSelf = true;
        outside.Owner.Index = int.MaxValue;
        window.Root!.Owner.Index = int.MaxValue;
        ShowButton(isOpen: true);
        PlaceWindow();
    }

    void PlaceWindow()
    {
        var corner = target!.AreaIn(window!.Root!.ParentRect!);
        HelpBubble.PutTopLeft(window.Root, corner.Left + InspectProtocol.ButtonX * Scale, corner.Top);
    }

    void OnClosed()
    {
        outside?.Owner.ActiveSelf = false;
        if (targetIndex is { } index && target is { Owner.Gone: false })
            target.Owner.Index = index;
        targetIndex = null;
        ShowButton(isOpen: false);
    }

    void OnTargetChanged(ZyrEntity? target)
    {
        if (awaited != null)
            givenUp.Add(awaited);
        End();
        window?.ShowAvatarPage(false);
    }

    void ForgetAll()
    {
        givenUp.Clear();
        End();
    }

    void End()
    {
        awaited = null;
        window?.Close();
    }
}
