/*
 * Puts a row of radio buttons in place of what the layout holds there, and hands the index of the
 * chosen one to the feature when the player confirms. Labels, radios and the number sent share one
 * order, so a rating can't be moved in one of them alone.
 */
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>An apprentice who graduates says how his guardian was.</summary>
sealed class AcademyJudgeBox(WindowContext context, ZyrAcademyFeature feature) : FramedBox(context, "Academy evaluation", 420, 174)
{
    /// <summary>
    /// A label gets 80 − 16 − 4 = 60: the first runs from 18 to 78 and ends 2 before the next radio
    /// at 80.
    /// </summary>
    const int FirstRating = 1, Pitch = 80, Side = 16, LabelWidth = Pitch - Side - 4;

    /// <summary>From the best to the worst.</summary>
    static readonly string[] ratings =
    [
        "UIIT_STT_TC_APPRAISAL_VERY_SATISFACTION", "UIIT_STT_TC_APPRAISAL_SATISFACTION", "UIIT_STT_TC_APPRAISAL_NORMAL",
        "UIIT_STT_TC_APPRAISAL_DESPAIR", "UIIT_STT_TC_APPRAISAL_VERY_DESPAIR",
    ];

    readonly PcCheckGroup group = new();
    readonly List<PcCheck> radios = [];

    protected override bool Asks => true;
    protected override string LayoutFile => "ifapprenticeshipjudge.txt";
    protected override string Title => Context.Say("UIIT_STT_TC_APPRAISAL_GUARDIAN", "Guardian Evaluation");

    protected override void Built(PcWindow window)
    {
        if (window["GDR_APPRENTICESHIP_JUDGE_RADIOBUTTON"] is { } place)
        {
            foreach (var child in place.Owner.Children)
                child.ActiveSelf = false;
            for (var i = 0; i < AcademyProtocol.Ratings; i++)
            {
                var radio = PcCheck.Create(PcLayoutBuilder.Place(place, $"Rating {i}", i * Pitch, 2, Side, Side, Context.Scale),
                    @"interface\ifcommon\com_radiobutton_off.ddj", @"interface\ifcommon\com_radiobutton_on.ddj", Context.Scale)!;
                // Three times as high as the radio, for wrapped text, and centred on it: −14 + 48
                // / 2 = 10, as 2 + 16 / 2 = 10.
                var label = PcLayoutBuilder.AddText(place, Context.Say(ratings[i], ""), i * Pitch + Side + 2, 2 - Side, LabelWidth, 3 * Side, Alignment.MiddleLeft, Vector4.One, Context.Scale);
                label.Wrap = true;
                radio.Group = group;
                radios.Add(radio);
            }
        }
        window.Use("GDR_APPRENTICESHIP_JUDGE_BTN_CONFIRM", Confirm);
        window.Use("GDR_APPRENTICESHIP_JUDGE_BTN_CANCEL", Close);
    }

    protected override void Opened()
    {
        base.Opened();
        // The box may be opened again, so an earlier choice is replaced by the second best rating.
        for (var i = 0; i < radios.Count; i++)
            radios[i].SetWithoutNotify(i == FirstRating);
    }

    void Confirm()
    {
        var rating = radios.FindIndex(static radio => radio.On);
        // FindIndex gives −1 when no radio is on, also when the layout had no place for them.
        feature.Graduate(rating < 0 ? FirstRating : rating);
        Close();
    }
}
