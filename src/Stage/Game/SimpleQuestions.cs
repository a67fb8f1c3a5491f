namespace ZyrMobile.Stage.Game;

/// <summary>What one feature asks side by side. Whoever is asked without end loses the oldest question, unanswered.</summary>
public sealed class SimpleQuestions(WorldServices world)
{
    public const int MaxBoxes = 4;

    /// <summary>The oldest first.</summary>
    readonly List<ZyrSimpleQuestionBox> boxes = [];

    /// <param name="timeoutMs">See <see cref="ZyrSimpleQuestionBox.Ask"/>, as all of these.</param>
    public void Ask(string? title, string? message, int timeoutMs, Func<bool>? yesAllowed, Action<bool> answer)
    {
        if (world.HudRoot == null)
            return;
        boxes.RemoveAll(static box => !box.IsOpen);
        if (boxes.Count >= MaxBoxes)
        {
            boxes[0].Close();
            boxes.RemoveAt(0);
        }
        var box = new ZyrSimpleQuestionBox(world.HudRoot, world.Ui, key => world.Text(key, ""), world.HudScale);
        if (box.Ask(title, message, timeoutMs, yesAllowed, answer))
            boxes.Add(box);
    }

    public void Close()
    {
        foreach (var box in boxes)
            box.Close();
        boxes.Clear();
    }
}
