/*
 * Keeps the chosen gender, body and scale in fields, and carries each change on to the preview and
 * the OK button. Open stores the start values before the window opens, Built connects the
 * controls, and Opened fills them from those values. A moved slider leads to SetFigure or Reshape,
 * a gender button to ShowFigures and from there to SetFigure, and both ways end in ShowOk. Confirm
 * hands the choice to Confirmed, and Closed drops the start values again.
 */
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Lets the player choose another body of his country, its height and its volume, and shows him how he would look.</summary>
public sealed class SkinChangeWindow(WindowContext context) : FramedBox(context, "CIFChangePlayerModel", 372, 400)
{
    public const string Figure = "GDR_CHANGE_PLAYER_MODEL_INFO_SLI_FIGURE", HeightSlider = "GDR_CHANGE_PLAYER_MODEL_INFO_SLI_HEIGHT",
        VolumeSlider = "GDR_CHANGE_PLAYER_MODEL_INFO_SLI_VOLUME";

    const string NameControl = "GDR_CHANGE_PLAYER_MODEL_INFO_INNERBOX";
    const int Ok = 17, Cancel = 18, Man = 31, Woman = 32, TurnLeft = 41, ResetTurn = 42, TurnRight = 43, Model = 100;
    const int Track = 84, LastDressed = 8;

    SkinChangeStart? start;
    PcScrollBar? figure, height, volume;
    Button? ok;
    SkinChangePreview? preview;
    int gender;
    /// <summary>
    /// 0 until a body is chosen. Opened resets it to 0, so that SetFigure takes the first body as a
    /// change and shows it.
    /// </summary>
    uint model;
    /// <summary>
    /// Height and volume in one byte: ScaleOf joins them, HeightOf and VolumeOf take them apart.
    /// </summary>
    byte shape;
    /// <summary>
    /// While true, the handlers made in Slider ignore a change, so a value that Fill sets isn't
    /// taken for a move by the player.
    /// </summary>
    bool isFilling;

    /// <summary>Gender, body and scale that the player chose; true closes the window.</summary>
    public Func<SkinChangeStart, int, uint, byte, bool>? Confirmed { get; set; }

    protected override string LayoutFile => "ifchangeplayermodel.txt";
    protected override string Title => Context.Say("UIIT_PAG_CHAR_SKIN_CHANGE", "Changing the character's external shape.");

    /// <returns>False when it is open already, or can't be built.</returns>
    public bool Open(SkinChangeStart chosen)
    {
        // The start values of a window that is already open must not be replaced under the
        // player's hands.
        if (IsOpen)
            return false;
        // Has to come before Open(), because Opened reads it and fills nothing when it is null.
        start = chosen;
        Open();
        return IsOpen;
    }

    protected override void Built(PcWindow window)
    {
        figure = Slider(Figure, SetFigure);
        // Each of these two sliders replaces its own half of the scale and takes the other from
        // shape at the moment of the move, so neither undoes the other.
        height = Slider(HeightSlider, value => Reshape(SkinChange.ScaleOf(value, SkinChange.VolumeOf(shape))));
        volume = Slider(VolumeSlider, value => Reshape(SkinChange.ScaleOf(SkinChange.HeightOf(shape), value)));
        ok = window.ButtonById(Ok);
        ok?.Clicked += Confirm;
        window.ButtonById(Cancel)?.Clicked += Close;
        window.ButtonById(Man)?.Clicked += () => ChooseGender(1);
        window.ButtonById(Woman)?.Clicked += () => ChooseGender(0);
        // A layout without this control gives no preview. The choice still works, since the
        // preview is reached through ?. everywhere else.
        if (!window.ById.TryGetValue(Model, out var room))
            return;
        preview = ZyrUi.Fill(ZyrUi.Rect(room, "Model")).Owner.Add<SkinChangePreview>();
        (preview.Data, preview.TurnLeft, preview.TurnRight) = (Context.Data, Hold(TurnLeft), Hold(TurnRight));
        window.ButtonById(ResetTurn)?.Clicked += preview.ResetTurn;

        PcScrollBar? Slider(string name, Action<int> moved)
        {
            var slider = window.Slider(name);
            if (slider == null)
                return null;
            slider.TrackLength = Track;
            slider.ValueChanged += value =>
            {
                if (!isFilling)
                    moved(value);
            };
            return slider;
        }

        PcHoldButton? Hold(int id) => window.ButtonById(id)?.Owner.Add<PcHoldButton>();
    }

    protected override void Opened()
    {
        base.Opened();
        if (start == null)
            return;
        Window!.SetText(NameControl, start.MyName);
        (model, shape, gender) = (0, start.MyScale, start.MyGender ? 1 : 0);
        preview?.ResetTurn();
        Fill(height, 0, SkinChange.Steps - 1, SkinChange.HeightOf(shape));
        Fill(volume, 0, SkinChange.Steps - 1, SkinChange.VolumeOf(shape));
        // IndexOf counts from 0 and the slider from 1, so index 2 becomes figure 3. A body that
        // isn't in the list gives -1 + 1 = 0, which ShowFigures raises to 1.
        ShowFigures(start.Models.Of(gender).IndexOf(start.MyRef) + 1);
        Reshape(shape);
    }

    protected override void Closed()
    {
        start = null;
        preview?.Clear();
    }

    void ChooseGender(int chosen)
    {
        gender = chosen;
        // The slider's number is carried over to the other gender: figure 9 becomes 7 when that
        // gender has only 7 bodies.
        ShowFigures(figure?.Value ?? 1);
    }

    /// <summary>Offers the bodies of the gender; the value stays as far as there are so many.</summary>
    void ShowFigures(int value)
    {
        // An empty list still counts as 1, because Math.Clamp throws when the maximum is below the
        // minimum.
        var count = Math.Max(1, start?.Models.Of(gender).Count ?? 0);
        value = Math.Clamp(value, 1, count);
        Fill(figure, 1, count, value);
        // Fill sets the slider silently, so the body has to be chosen by this call.
        SetFigure(value);
    }

    void Fill(PcScrollBar? slider, int least, int most, int value)
    {
        isFilling = true;
        slider?.SetRange(least, most, 1, keepValue: true);
        slider?.SetValueWithoutNotify(value);
        isFilling = false;
    }

    void SetFigure(int value)
    {
        if (start == null)
            return;
        var chosen = SkinChange.ModelAt(start.Models.Of(gender), value);
        // The preview is asked to load only when the body really changes, but ShowOk runs either
        // way, since the gender may have changed.
        if (chosen != model)
        {
            model = chosen;
            // Worn items and avatars are shown only on a body of the player's own gender. For the
            // other one the loop ends before its first round and both lists stay empty.
            var isSame = start.MyGender == (gender == 1);
            List<uint> worn = [];
            for (var slot = LastDressed; isSame && slot >= 0; slot--)
                if (start.Worn(slot) is not 0 and var item && SkinChange.PreviewWears(slot, isSame))
                    worn.Add(item);
            preview?.Show(model, worn, isSame ? start.Avatars : []);
            preview?.Shape(shape);
        }
        ShowOk();
    }

    void Reshape(byte scale)
    {
        shape = scale;
        preview?.Shape(scale);
        ShowOk();
    }

    void ShowOk() =>
        ok?.Interactable = start != null && model != 0 && SkinChange.CanConfirm(start.MyGender ? 1 : 0, start.MyRef, start.MyScale, gender, model, shape);

    void Confirm()
    {
        // Closes only when Confirmed returns true. With no handler the comparison is null == true,
        // which is false, and the window stays open.
        if (start is { } chosen && ok is { Interactable: true } && Confirmed?.Invoke(chosen, gender, model, shape) == true)
            Close();
    }
}

/// <summary>How the player looks before he chooses another body.</summary>
/// <param name="Slot">Where the scroll lies.</param>
/// <param name="MyGender">True for a man.</param>
/// <param name="Worn">The item in a place on his body, 0 for none.</param>
public sealed record SkinChangeStart(
    byte Slot, uint ScrollRefId, string MyName, uint MyRef, bool MyGender, byte MyScale, SkinChange.Models Models, Func<int, uint> Worn, IReadOnlyList<uint> Avatars);
