namespace ZyrMobile.Net;

/// <summary>The part of a gacha machine that moves while it rolls. Pictures are paths in the game's files.</summary>
public interface IGachaStage
{
    void Roll(string picture);
    void Effect(string picture);

    /// <summary>Shows or hides the sheet that lies over the machine.</summary>
    void Deco(bool visible);

    /// <param name="cellWidth">Of one picture on the sheet, in its pixels.</param>
    void DecoSheet(string picture, int cellWidth, int cellHeight, int frames, int frame);
    void DecoFrame(int frame);

    /// <summary>The moment in which the server is asked.</summary>
    void Draw();
}
