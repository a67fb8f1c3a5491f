using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>
/// Fuses elixirs and stones into a piece of equipment: which items lie ready, the running request with its gauge, and
/// its result. The window draws itself anew after <see cref="Changed"/>, and gauge and effect in each frame.
/// </summary>
public sealed partial class ReinforceFlow
{
    public const int SlotCount = ReinforceRules.SlotCount;

    /// <summary>A second tap on the button that comes sooner is no cancel.</summary>
    public const double DoubleTapSeconds = DoubleClickRules.SlotSeconds;

    const int Target = ReinforceRules.EquipmentSlot, Material = ReinforceRules.MaterialSlot, Powder = ReinforceRules.PowderSlot;

    /// <summary>The frame of a result's effect at which the materials go.</summary>
    const int ClearFrame = AlchemyTabFlow.EffectFrames / 2;

    static readonly ZyrItem?[] nothing = new ZyrItem?[SlotCount];

    readonly Inventory bag;
    readonly Func<double> clock;
    readonly StepTimer gaugeTimer, effectTimer;
    readonly ZyrItem?[] items = new ZyrItem?[SlotCount];
    readonly byte[] places = new byte[SlotCount];

    object? question; // the open one; answers to older ones mean nothing
    ushort sentOpcode;
    double sentAt = double.NegativeInfinity;
    int gaugeSteps;
    Request request;
    Shown shown;

    /// <summary>What became of the last request. An answer that comes before the gauge is full leaves it running.</summary>
    enum Request
    {
        /// <summary>There is none, or all that it used has gone.</summary>
        Over,
        Sent,

        /// <summary>Sent, and its end was asked for.</summary>
        Cancelling,

        // The server did nothing; the page is free again once the gauge is full. Cancelled items leave it then.
        Refused,
        Cancelled,

        /// <summary>Its result is known.</summary>
        Answered,
    }

    /// <summary>What the effect over the equipment tells.</summary>
    enum Shown { Nothing, Preparation, Result, Breakage }

    /// <param name="clock">Seconds.</param>
    public ReinforceFlow(Inventory bag, Func<double> clock)
    {
        (this.bag, this.clock) = (bag, clock);
        (gaugeTimer, effectTimer) = (new(AlchemyGaugeTime.StepSeconds, StepGauge), new(AlchemyEffectTime.PictureSeconds, StepEffect));
    }

    /// <summary>Equipment, material and powder.</summary>
    public IReadOnlyList<ZyrItem?> Items => items;

    /// <summary>A request runs, or its gauge still does.</summary>
    public bool Working => gaugeTimer.Runs && request != Request.Over;
    public bool ResultShown => shown is Shown.Result or Shown.Breakage;

    /// <summary>The player is asked something first.</summary>
    public bool Asking => question != null;

    /// <summary>0 to 1.</summary>
    public float Gauge { get; private set; }
    public float GaugeSeconds { get; set; } = AlchemyGaugeTime.FuseSeconds;

    /// <summary>The running effect's picture; it lies over the equipment.</summary>
    public string? EffectSheet { get; private set; }
    public int EffectFrame { get; private set; }

    /// <summary>The button is there to cancel instead of to begin, though it can only until the server has answered.</summary>
    public bool ButtonCancels => Working;

    public bool ButtonEnabled =>
        Asking ? false
        : AwaitsAnswer ? Working && request == Request.Sent
        : !Working && !isOwed && (!ResultShown || HasMore) && ReinforceRules.CanFuse(items);

    // What the window does for the page; one that isn't set does nothing.
    public Action<Packet>? Send { get; set; }
    public Action<string>? Sound { get; set; }

    /// <summary>Tells the player a text by its key.</summary>
    public Action<string>? Line { get; set; }

    /// <summary>Comes before each press of the button is answered.</summary>
    public Action? Pressed { get; set; }
    public Action? Changed { get; set; }
    public Func<bool>? MayStart { get; set; }

    /// <summary>Materials stay for the next try as long as there are any.</summary>
    public Func<bool>? KeepMaterials { get; set; }

    /// <summary>An elixir that should bring the equipment to that plus might break it.</summary>
    public Action<ZyrItem, int, Action<bool>>? AskImmortal { get; set; }

    /// <summary>An advanced elixir can't be taken back.</summary>
    public Action<ZyrItem, Action<bool>>? AskAdvanced { get; set; }
    public ReinforceRules.Context? Rules { get; set; }

    bool AwaitsAnswer => request is Request.Sent or Request.Cancelling;
    bool Keeps => KeepMaterials?.Invoke() == true;

    // Not once the equipment's protection is used up, nor if he laid things here anew before a late result: the next press
    // would risk more than he chose to.
    bool HasMore => Keeps && request == Request.Answered && shown != Shown.Breakage && (!sentImmortal || AlchemySettings.HasImmortal(items[Target], Rules?.OptionName)) &&
        AlchemySettings.KeepsMaterials(IsLive(Material), items[Material]?.Stack ?? 0, items[Powder] != null, IsLive(Powder), items[Powder]?.Stack ?? 0);

    bool Locked => Working || ResultShown || Asking;

    /// <summary>Whether a place takes anything: each waits for the one before it, and stones take no powder.</summary>
    public bool IsOpen(int slot) => slot switch
    {
        Target => true,
        Material => items[Target] != null,
        Powder => items[Material]?.Ref is { } row && ReinforceRules.OpensPowderSlot(row.Type),
        _ => false,
    };

    public bool Holds(byte bagSlot) => bagSlot != 0 && places.Contains(bagSlot);

    /// <summary>Whether an item of the bag would be taken.</summary>
    public bool Accepts(ZyrItem? item, byte bagSlot) =>
        item?.Ref is { } row && !Locked && !Holds(bagSlot) && ReinforceRules.Route(row.Type, items) is >= 0 and var slot && Refusal(slot, item) == 0;

    public void Enter()
    {
        Stop();
        ClearAll();
    }

    /// <summary>The page is left; a running request is cancelled.</summary>
    public void Leave()
    {
        if (ButtonCancels)
            SendCancel();
        Stop();
    }

    /// <summary>Nothing from before is answered any more.</summary>
    public void Teleported() => isOwed = false;

    /// <summary>Puts an item of the bag where it belongs, or tells why not.</summary>
    public void Put(byte bagSlot)
    {
        if (bag.Get(bagSlot) is not { Ref: { } row } item || Locked || ReinforceRules.Route(row.Type, items) is not (>= 0 and var slot))
            return;
        if (Refusal(slot, item) is not 0 and var refusal)
        {
            if (ReinforceRules.MessageKey(refusal) is { } key)
                Line?.Invoke(key);
            return;
        }
        if (slot == Target)
            ClearAll();
        (items[slot], places[slot]) = (item, bagSlot);
        // Powder that lay there for another material would be used up in vain.
        if (items[Powder] is { } powder && Refusal(Powder, powder) != 0)
            Take(Powder);
        SlotsChanged();
    }

    public void TakeOut(int slot)
    {
        if (Locked || (uint)slot >= SlotCount || items[slot] == null)
            return;
        if (slot == Target)
            ClearAll();
        else
            Take(slot);
        if (!IsOpen(Powder))
            Take(Powder);
        SlotsChanged();
    }

    /// <summary>Something in the bag changed; what isn't where it was leaves the page.</summary>
    public void BagChanged()
    {
        for (var i = 0; i < SlotCount; i++)
            if (items[i] != null && bag.Get(places[i]) != items[i])
            {
                question = null;
                if (i == Target && !Locked)
                {
                    ClearAll();
                    return;
                }
                Take(i);
                // Without it, the next press would risk more than he chose to.
                if (i == Powder)
                    Take(Material);
            }
        Changed?.Invoke();
    }

    public void Tick(float deltaTime)
    {
        effectTimer.Tick(deltaTime);
        gaugeTimer.Tick(deltaTime);
        // By now no answer will come: all that lies here is as if just laid.
        if (isOwed && !Working && clock() - sentAt >= GaugeSeconds + ZyrConnection.AnswerSeconds)
        {
            isOwed = false;
            SlotsChanged();
        }
    }

    // Other equipment takes the place of all that lies here, and is judged as if nothing did.
    int Refusal(int slot, ZyrItem item) => ReinforceRules.Validate(slot, item, slot == Target ? nothing : items, Rules);

    void Take(int slot) => (items[slot], places[slot]) = (null, 0);

    void ClearAll()
    {
        for (var i = 0; i < SlotCount; i++)
            Take(i);
        gaugeTimer.Stop();
        Gauge = 0;
        SlotsChanged();
    }

    void SlotsChanged()
    {
        // With other items, nothing depends on an answer that never came.
        if (AwaitsAnswer && !Working)
        {
            request = Request.Over;
            StopEffect();
        }
        Changed?.Invoke();
    }
}
