namespace ZyrMobile.Stage.Game;

/// <summary>A feature that has a row in the server's menu.</summary>
public interface IBrenxMenuWindow
{
    /// <summary>The server has it.</summary>
    bool IsOn { get; }

    /// <summary>Opens its window, or closes it when it is open.</summary>
    void Open();
}
