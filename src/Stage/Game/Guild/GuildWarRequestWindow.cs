using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Declares a war: takes its terms, shows them again before they go out, or asks about those of another guild.</summary>
sealed class GuildWarRequestWindow(WindowContext context, ZyrGuildWarFeature feature) : IDisposable
{
    public const int ModeInput = 1, ModeConfirm = 2, ModeAgree = 3;

    const int PeriodRows = 7;

    readonly ZyrGuildWarFeature feature = feature;
    Step? step;
    MoneyBox? money;

    /// <summary>Also while the whole interface is hidden.</summary>
    public bool IsOpen => step is { Stands: true };

    /// <summary>0 while it is closed.</summary>
    public int Mode => IsOpen ? step!.Mode : 0;

    ulong Gold => feature.Services.Inventory?.Gold ?? 0;

    string Unlimited => feature.Text("UIIT_CTL_GUILDWAR_UNLIMITED", "Unlimited");
    string Day => feature.Text("PARAM_DAY", "Day");
    string Hour => feature.Text("PARAM_HOUR", "Hour");
    string Minute => feature.Text("PARAM_MINUTE", "Minute");

    public void OpenInput() => Show(ModeInput, default);
    public void OpenConfirm(GuildWarOffer terms) => Show(ModeConfirm, terms);
    public void OpenAgree(GuildWarOffer offer) => Show(ModeAgree, offer);

    /// <summary>
    /// Takes it away without an answer: answers don't say what they are for, and this one would count for whatever is
    /// asked next.
    /// </summary>
    public void Close()
    {
        money?.Close();
        step?.Withdraw();
        step = null;
    }

    public void Dispose() => Close();

    void Show(int mode, GuildWarOffer terms)
    {
        Close();
        step = new(context, this, mode, terms);
        step.Open();
    }

    /// <summary>One of the three steps, each with a layout of its own.</summary>
    sealed class Step(WindowContext context, GuildWarRequestWindow owner, int mode, GuildWarOffer terms)
        : FramedBox(context, "CIFRequestGuildWar", 350, mode == ModeInput ? 257 : 222)
    {
        // Numbers of the controls in all three layouts.
        const int OkId = 5, CancelId = 6, MessageId = 10, PointId = 23, DayId = 24, HourId = 25, MinuteId = 26, MoneyId = 28, PointTextId = 31, PeriodTextId = 32,
            GoldTextId = 40, NameId = 55;

        readonly ZyrGuildWarFeature feature = owner.feature;
        uint gold = terms.Gold;
        PcCombo? point, day, hour, minute;
        PcEdit? name;
        Button? ok;
        bool answered;

        public int Mode => mode;

        protected override bool Asks => true;

        // Only its own buttons close it.
        protected override bool TakeEscape() => false;
        protected override string LayoutFile => mode switch
        {
            ModeInput => "ifguildwarrequest.txt",
            ModeConfirm => "ifguildwarconfirm.txt",
            _ => "ifguildwaragree.txt",
        };
        protected override IReadOnlyList<string> Sections => mode == ModeInput ? ["Create", "Condition", "Message", "InputGuild"] : ["Create", "Condition", "Message"];
        protected override string Title => feature.Text(mode switch
        {
            ModeInput => "UIIT_STT_INPUT_BOX",
            ModeConfirm => "UIIT_STT_CONFIRM_BOX",
            _ => "UIIT_STT_AGREEMENT_BOX",
        }, "");

        public void Withdraw()
        {
            answered = true;
            Dispose();
        }

        protected override void Built(PcWindow window)
        {
            PcLayoutBuilder.Move(window.Find("Title"), 10, 11, 329, 12, Context.Scale);
            ok = window.ButtonById(OkId);
            ok?.Clicked += Accept;
            window.ButtonById(CancelId)?.Clicked += Close;
            if (mode == ModeInput)
                BuildInput(window);
        }

        protected override void Opened()
        {
            base.Opened();
            name?.Focus();
        }

        protected override void Redraw(PcWindow window)
        {
            var label = Text(window, GoldTextId);
            PageKit.Set(label, GoldText.Format(gold));
            label?.Color = GoldText.Color(gold) is var color ? HudKit.Argb(color) : default;
            if (mode == ModeInput)
                return;
            PageKit.Set(Text(window, PointTextId), GuildWarRules.PointText(terms.Goal, owner.Unlimited));
            PageKit.Set(Text(window, PeriodTextId), GuildWarRules.PeriodText(terms.Period, owner.Day, owner.Hour, owner.Minute, owner.Unlimited));
            PageKit.Set(Text(window, MessageId), mode == ModeConfirm
                ? feature.Fill("UIIT_MSG_GUILDWAR_SANCTIONWAR_01", "Proclaim war against [%s]guild.", terms.GuildName)
                : feature.Fill("UIIT_MSG_GUILDWAR_CONSENTWAR_01", "[%s]guild has proclaimed war.", terms.GuildName));
            ok?.Interactable = mode != ModeAgree || owner.Gold >= terms.Gold;
        }

        /// <summary>Closing another guild's offer refuses it.</summary>
        protected override void Closed()
        {
            if (mode != ModeAgree || answered)
                return;
            answered = true;
            feature.SendAnswer(false);
        }

        static PcText? Text(PcWindow window, int id) =>
            window.ById.TryGetValue(id, out var control) ? control.Owner.GetBelow<PcText>(inactiveToo: true) : null;

        void BuildInput(PcWindow window)
        {
            point = List(PointId, GuildWarRules.PointItems(owner.Unlimited), GuildWarRules.VictoryPoints.Count, GuildWarRules.FirstPoint);
            day = List(DayId, GuildWarRules.DayItems(owner.Day, owner.Unlimited), PeriodRows, GuildWarRules.FirstDay);
            hour = List(HourId, GuildWarRules.HourItems(owner.Hour, owner.Unlimited), PeriodRows, GuildWarRules.FirstHour);
            minute = List(MinuteId, GuildWarRules.MinuteItems(owner.Minute, owner.Unlimited), PeriodRows, GuildWarRules.FirstMinute);
            day?.Changed += picked => Pick(GuildWarRules.PeriodList.Day, picked);
            hour?.Changed += picked => Pick(GuildWarRules.PeriodList.Hour, picked);
            minute?.Changed += picked => Pick(GuildWarRules.PeriodList.Minute, picked);
            name = window.GetById<PcEdit>(NameId);
            name?.Limit = GuildWarRules.NameLimit;
            window.ButtonById(MoneyId)?.Clicked += AskGold;

            PcCombo? List(int id, List<string> items, int rows, int first)
            {
                var list = window.GetById<PcCombo>(id);
                list?.SetItems(items);
                list?.VisibleRows = rows;
                list?.SetSelectedWithoutNotify(first);
                return list;
            }
        }

        void Pick(GuildWarRules.PeriodList list, int picked)
        {
            if (day == null || hour == null || minute == null)
                return;
            var (d, h, m) = (day.Selected, hour.Selected, minute.Selected);
            ok?.Interactable = GuildWarRules.PeriodChanged(list, picked, ref d, ref h, ref m);
            day.SetSelectedWithoutNotify(d);
            hour.SetSelectedWithoutNotify(h);
            minute.SetSelectedWithoutNotify(m);
        }

        void AskGold()
        {
            var most = Math.Min(owner.Gold, (ulong)GuildWarRules.MostGold);
            owner.money ??= new(Context.Root, Context.Layouts, Context.Text, Context.Scale);
            owner.money.OpenMoney(MoneyBoxKind.Drop, most, amount =>
            {
                if (!IsOpen || amount == 0)
                    return;
                gold = (uint)Math.Min(amount, most);
                Changed();
            }, most);
        }

        void Accept()
        {
            switch (mode)
            {
                case ModeInput:
                    Declare();
                    return;
                case ModeConfirm:
                    feature.SendRequest(terms.GuildName, terms.Goal, terms.Period, terms.Gold);
                    break;
                default:
                    answered = true;
                    feature.SendAnswer(true);
                    break;
            }
            Close();
        }

        void Declare()
        {
            var enemy = name?.Text ?? "";
            if (GuildWarRules.CheckRequest(enemy, feature.MyGuild.Name, gold, feature.NameAllowed) is { } refusal)
            {
                feature.SayBoth(refusal == GuildWarRules.LimitKey
                    ? feature.Fill(refusal, "Maximum reward when applying for a guild war is limited to (%s).", GoldText.Format((ulong)GuildWarRules.MostGold))
                    : feature.Text(refusal, refusal));
                return;
            }
            owner.OpenConfirm(new(enemy, (byte)Math.Max(0, point?.Selected ?? GuildWarRules.FirstPoint),
                GuildWarRules.PackPeriod(day?.Selected ?? 0, hour?.Selected ?? 0, minute?.Selected ?? 0), gold));
        }
    }
}
