using System.Numerics;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Interface;

namespace ZyrMobile.Tests.Engine.Interface;

[Collection("engine")]
public sealed class InputFieldTests : IDisposable
{
    readonly InputField field;
    readonly Label label;
    readonly List<string> heard = [];

    public InputFieldTests()
    {
        Scene.Begin();
        Canvas.ScreenSize = new(1280, 720);
        var canvas = UiRect.New("canvas");
        canvas.Owner.Add<Canvas>();
        var box = UiRect.New("field", canvas);
        box.Size = new(100, 30);
        box.Owner.Add<Picture>();
        var text = UiRect.New("text", box);
        text.Fill();
        label = text.Owner.Add<Label>(l => (l.TakesTouches, l.Wrap) = (false, false));
        field = box.Owner.Add<InputField>(f => f.Label = label);
        field.Changed += text => heard.Add(text);
        field.Submitted += text => heard.Add($"{text}!");
    }

    public void Dispose() => Scene.Begin();

    [Fact]
    public void TypingBeginsInTheLateUpdateAndEndsWithEnter()
    {
        field.SetSilently("old");
        field.StartTyping();
        Assert.False(field.IsTyping);
        Scene.Current.LateUpdate();
        Assert.True(field.IsTyping);
        field.Type("new");
        field.Press(EditKey.Enter);
        Assert.False(field.IsTyping);
        Assert.Equal(["new", "new!"], heard);
        Assert.Equal("new", label.Text);
        field.StartTyping();
        UiInput.Select(null);
        Scene.Current.LateUpdate();
        Assert.False(field.IsTyping);
    }

    /// <summary>Input methods keep the last syllable open, and nobody confirms it before he clicks "Send".</summary>
    [Fact]
    public void WhatIsStillComposedIsTypedWhenTheFieldIsLeft()
    {
        field.StartTyping();
        Scene.Current.LateUpdate();
        field.Type("안");
        field.Compose("녕");
        UiInput.Select(null);
        Assert.Equal(("안녕", false), (field.Text, field.IsComposing));
        Assert.Equal(["안", "안녕"], heard);
    }

    [Fact]
    public void ALongTextShowsThePartAroundTheCaret()
    {
        const string text = "abcdefghijklmnopqrstuvwxyz0123456789";
        field.StartTyping();
        Scene.Current.LateUpdate();
        field.Type(text);
        Assert.EndsWith("9", label.Text);
        Assert.True(label.Text.Length < text.Length && label.PreferredWidth <= 101);
        field.Press(EditKey.Home);
        Assert.StartsWith("a", label.Text);
        Assert.Contains(label.Text, text);
        field.Press(EditKey.End);
        for (var i = 0; i < 30; i++)
            field.Press(EditKey.Backspace);
        Assert.Equal("abcdef", label.Text);
    }

    [Fact]
    public void APasswordStaysHidden()
    {
        field.StartTyping();
        Scene.Current.LateUpdate();
        Copy("before");
        field.IsPassword = true;
        Copy("secret");
        Assert.Equal("******", label.Text);
        field.SetSilently("");
        field.Press(EditKey.Paste);
        Assert.Equal("before", field.Text);

        void Copy(string text)
        {
            field.SetSilently(text);
            field.Press(EditKey.SelectAll);
            field.Press(EditKey.Copy);
        }
    }

    [Fact]
    public void SeveralLinesWrapAndFollowTheCaret()
    {
        field.IsMultiLine = true;
        label.Wrap = true;
        label.Rect.ParentRect!.Size = new(100, 40);
        field.StartTyping();
        Scene.Current.LateUpdate();
        field.Type("one");
        field.Press(EditKey.Enter);
        field.Type("two\nthree");
        Assert.Equal("one\ntwo\nthree", field.Text);
        Assert.Equal("two\nthree", label.Text);
        field.Press(EditKey.Up);
        field.Press(EditKey.Up);
        Assert.Equal("one\ntwo", label.Text);
        field.Press(EditKey.Home);
        Assert.Equal(0, field.Caret);
    }

    [Fact]
    public void AFingerScrollsALongText()
    {
        field.IsMultiLine = label.Wrap = true;
        label.Rect.ParentRect!.Size = new(100, 40);
        field.SetSilently("one\ntwo\nthree\nfour");
        Assert.Equal("one\ntwo", label.Text);
        var at = label.Rect.ToScreen(label.Rect.Area.Min + new Vector2(20, 5));
        UiInput.Press(0, at);
        UiInput.Move(0, at + new Vector2(0, 20));
        UiInput.Release(0, at + new Vector2(0, 20));
        Assert.Equal("two\nthree", label.Text);
    }
}
