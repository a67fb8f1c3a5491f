/*
 * Checks the static register of close actions: Add returns a handle that takes its action out
 * again, and CloseAll runs those still registered. The register outlives the test, so the handles
 * are disposed to clear it.
 */
namespace ZyrMobile.Tests.Stage.UI;

[Collection("engine")]
public sealed class QuestionBoxTests
{
    [Fact]
    public void AllOwnersCloseTheirQuestions()
    {
        var closed = new List<int>();
        IDisposable? late = null;
        using var first = ZyrQuestionBoxes.Add(() =>
        {
            closed.Add(1);
            // Added while CloseAll is running, so it has to wait for a later run; 9 is missing
            // from the expected list. A throwing action does not keep 3 from being reached.
            late ??= ZyrQuestionBoxes.Add(() => closed.Add(9));
        });
        using var broken = ZyrQuestionBoxes.Add(() => throw new InvalidOperationException("practice"));
        var gone = ZyrQuestionBoxes.Add(() => closed.Add(2));
        using var last = ZyrQuestionBoxes.Add(() => closed.Add(3));
        gone!.Dispose();
        gone.Dispose();

        ZyrQuestionBoxes.CloseAll();
        Assert.Equal([1, 3], closed);
        late!.Dispose();
        Assert.Null(ZyrQuestionBoxes.Add(null));

        // The oldest makes room; its handle stays harmless.
        var owners = Enumerable.Range(100, ZyrQuestionBoxes.MaxEntries).Select(id => ZyrQuestionBoxes.Add(() => closed.Add(id))!).ToList();
        Assert.Equal(ZyrQuestionBoxes.MaxEntries, ZyrQuestionBoxes.Count);
        closed.Clear();
        first!.Dispose();
        ZyrQuestionBoxes.CloseAll();
        // Disposing the displaced first handle took no newer owner's place, so each of them still
        // ran once.
        Assert.Equal(owners.Count, closed.Count);
        owners.ForEach(owner => owner.Dispose());
    }
}
