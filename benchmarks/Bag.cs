/*
 * Times a click on the bag window's sort button, with the moves that follow, against applying the
 * same answers to an inventory that has no window. Requests from the window land in a local queue
 * instead of a network, and Sort drains it, giving each answer to the inventory first and to the
 * window after. Both sides start each round from the same mixed contents.
 */
using KestravaSecurityApi;
using ZyrMobile.Data;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Formats;
using ZyrMobile.IO;
using ZyrMobile.Net;
using ZyrMobile.Practice;
using ZyrMobile.Stage.Game;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Bench;

/// <summary>What it costs to let a full bag put itself in order, beside doing the same moves to its contents alone.</summary>
static class Bag
{
    const int Places = 96, FirstPlace = InventoryProtocol.FirstBagSlot;

    static readonly ZyrItem[] mixed = Mixed();

    public static void Run()
    {
        using var files = GameFileSystem.Open(PracticeFolder.Original());
        using var host = new EngineHost(new("bag", Headless: true));
        ZyrUiTextures.ReadFrom(path => files.Read("Media", path));
        var canvas = (UiRect)ZyrUi.CreateCanvas("Canvas").Transform;

        var bag = new Inventory(new() { InventorySize = FirstPlace + Places });
        var asked = new Queue<Packet>();
        var popup = new ZyrMainPopup(new() { Root = canvas, Layouts = InterfaceRegistry.Shared(files), Text = static _ => null, Send = Take },
            bag, static _ => { }, static (_, _) => { });
        popup.Open();
        var buttons = new List<Button>();
        popup.Root.Owner.CollectBelow(buttons);
        var order = buttons.First(static button => button.Owner.Name == "GDR_SKILLBOARD_BTNLEVUP2");

        // This first sort builds and records the answers. Timed sorts take them by index instead,
        // which holds only because a sort from the same contents asks for the same moves in the
        // same order.
        var answers = new List<Packet>();
        Sort(answers.Add);
        var alone = new Inventory(new() { InventorySize = FirstPlace + Places });
        Measure.Compare($"ordering a bag of {Places} things by {answers.Count} moves, beside the server's answers alone", () => Sort(null), () =>
        {
            Fill(alone);
            foreach (var answer in answers)
                alone.Apply(Read(answer));
        }, rounds: 500);

        bool Take(Packet request)
        {
            asked.Enqueue(request);
            return true;
        }

        void Sort(Action<Packet>? seen)
        {
            Fill(bag);
            order.Click();
            // Requests sent while an answer is being handled join the same queue, so the loop ends
            // when no more come and not after a fixed count.
            for (var i = 0; asked.TryDequeue(out var request); i++)
            {
                var answer = seen == null ? answers[i] : Answer(request);
                seen?.Invoke(answer);
                var action = Read(answer);
                bag.Apply(action);
                popup.OnMoveAnswer(action);
            }
        }
    }

    static Packet Answer(Packet request)
    {
        var answer = new Packet(InventoryProtocol.MoveResponse);
        // The request's own bytes are echoed between a leading 1 and a trailing 0, so the answer
        // grants exactly the move that was asked for.
        answer.WriteUInt8Array([1, .. request.GetBytes(), 0]);
        answer.Lock();
        return answer;
    }

    static ItemAction Read(Packet answer)
    {
        // Recorded answers are read again in each round, and without the rewind a second read
        // would begin at the packet's end.
        answer.SeekRead(0, SeekOrigin.Begin);
        return InventoryProtocol.ReadMove(answer, null);
    }

    static void Fill(Inventory bag)
    {
        // Slots are keyed by a byte, so FirstPlace + Places may not go beyond 256.
        for (var i = 0; i < Places; i++)
            bag.Slots[(byte)(FirstPlace + i)] = mixed[i];
    }

    /// <summary>Things of many kinds that lie as they came.</summary>
    static ZyrItem[] Mixed()
    {
        // The fixed seed gives the same disorder in each run, which keeps runs comparable.
        var random = new Random(3);
        return [.. Enumerable.Range(0, Places).Select(i => new ZyrItem
        {
            RefItemId = (uint)i + 1,
            Ref = new() { Id = (uint)i + 1, Type = new(0, 0, 3, 1, random.Next(1, 15), random.Next(1, 7)), Item = new() { MaxStack = 1 } },
        })];
    }
}
