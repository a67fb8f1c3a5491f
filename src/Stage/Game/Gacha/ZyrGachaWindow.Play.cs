using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// The roll, what comes of it, and the machine that goes on by itself.
sealed partial class ZyrGachaWindow : IGachaStage
{
    GachaAnimation animation = new(null);
    GachaSheet? sheet;
    Picture? rollLeft, rollRight, effect;

    /// <summary>Seconds that are left for the answer, once the server has been asked.</summary>
    double? patience;

    bool auto, saysStop;
    uint playedCard;
    int autoPlays;

    /// <summary>A roll runs, or its answer is awaited.</summary>
    public bool Rolling { get; private set; }

    public void Tick(float deltaTime)
    {
        if (!Stands)
            return;
        animation.Advance(deltaTime);
        patience -= deltaTime;
        if (patience <= 0)
            OnDrawRefused();
        if (selected >= 0)
            edges[selected]?.Part = PcSlotAnimation.Cell((int)(Clock.UnscaledTime / EdgeStep % EdgeFrames), EdgeFrames, 1);
    }

    public void OnDrawAnswer(bool won)
    {
        var played = prizes.FirstOrDefault(prize => prize.RowId == PrizeRow);
        animation.Won = won;
        var isAwaited = Rolling;
        EndRoll();
        FollowCard();
        // The card has become one that names its prize.
        if (!GachaRules.CardPrize(Card, out var item, out var count))
            (item, count) = (played.ItemId, played.Count);
        feature.PlaySound(won ? InterfaceSounds.GachaWon : InterfaceSounds.GachaLost);
        // An answer that came too late has stopped the machine: it doesn't go on by itself.
        if (isAwaited)
            Continue(won);
        result = won ? GachaRules.NameAndCount(Context.Say("UIIT_MSG_GACHA_WIN", "Congratulations. [%s]has won [%d]."), feature.NameOf(item), count)
            : Context.Say("UIIT_MSG_GACHA_LOSE", "You have not won the item of desire. Better luck next time.");
        Changed();
    }

    public void OnDrawRefused()
    {
        EndRoll();
        StopAuto();
    }

    void IGachaStage.Roll(string picture)
    {
        PageKit.Show(rollLeft, picture);
        PageKit.Show(rollRight, picture);
    }

    void IGachaStage.Effect(string picture) => PageKit.Show(effect, picture);
    void IGachaStage.Deco(bool visible) => sheet?.Show(visible);
    void IGachaStage.DecoSheet(string picture, int cellWidth, int cellHeight, int frames, int frame) => sheet?.Set(picture, cellWidth, cellHeight, frame);
    void IGachaStage.DecoFrame(int frame) => sheet?.Frame(frame);

    void IGachaStage.Draw()
    {
        FollowCard();
        if (CardPlays && feature.SendDraw(PrizeRow, GachaRules.DrawSlot(card)))
            patience = GachaRules.AnswerSeconds;
        else
            OnDrawRefused();
    }

    void BuildStage(PcWindow window)
    {
        Area mirrored = new(1, 0, -1, 1);
        rollLeft = Stage("STA_ROLLING_L");
        rollRight = Stage("STA_ROLLING_R");
        rollRight?.Part = mirrored;
        effect = Stage("STA_EFFACT"); // misspelt in the layouts
        window.Find<Picture>(Prefix + "WAVE_DECO_R")?.Part = mirrored;
        if (window[Prefix + "DECO"] is { } deco)
            sheet = new(deco);
        animation = new(this);
        animation.Reset();

        Picture? Stage(string name) => window[Prefix + name] is { } rect ? rect.Owner.Get<Picture>() ?? PageKit.Picture(rect, "Picture") : null;
    }

    void OnPlay()
    {
        if (!VivezAdaRules.BeforePlay(ref auto, saysStop))
        {
            // A roll that runs still ends by itself.
            autoPlays = 0;
            if (!Rolling)
                SayStop(false);
            return;
        }
        if (!auto)
            (autoPlays, playedCard) = (0, Card?.RefItemId ?? playedCard);
        Roll();
    }

    void Roll()
    {
        if (Rolling || selected < 0 || !CardPlays)
            return;
        (Rolling, result) = (true, null);
        tooltip.Hide();
        animation.Play();
        feature.PlaySound(InterfaceSounds.GachaMoves);
        feature.PlaySound(InterfaceSounds.GachaTurns);
        Changed();
    }

    void EndRoll()
    {
        (Rolling, patience) = (false, null);
        Changed();
    }

    void Continue(bool won)
    {
        var next = FindCard(playedCard);
        switch (VivezAdaRules.AfterResult(feature.VivezAdaFlag, mode, auto, saysStop, won, playedCard != 0, next >= 0, autoPlays))
        {
            case VivezAdaRules.After.PlaceCard:
                PutCard(next);
                break;
            case VivezAdaRules.After.BackToPlay:
                SayStop(false);
                break;
            case VivezAdaRules.After.StopWin:
                StopAuto();
                feature.Notice(VivezAdaRules.WinText);
                break;
            case VivezAdaRules.After.StopNoCards:
                StopAuto();
                feature.Notice(VivezAdaRules.NoCardsText);
                break;
            case VivezAdaRules.After.PlayNext:
                auto = true;
                autoPlays++;
                SayStop(true);
                PutCard(next);
                Roll();
                if (!Rolling)
                    StopAuto();
                break;
        }
    }

    void StopAuto()
    {
        (auto, autoPlays) = (false, 0);
        SayStop(false);
    }

    void SayStop(bool stop)
    {
        if (stop == saysStop)
            return;
        saysStop = stop;
        if (play != null)
            ZyrUi.SetLabel(play, stop ? VivezAdaRules.StopText : VivezAdaRules.PlayText);
        Changed();
    }
}
