namespace ZyrMobile.Net;

/// <summary>Keeps what an NPC calls out from showing again and again while the player talks to him.</summary>
public sealed class TalkNoticeGate
{
    string last = "";

    public bool ShouldShow(string? key, bool interacting)
    {
        if (key == null || interacting && key == last)
            return false;
        if (interacting)
            last = key;
        return true;
    }

    public void Reset() => last = "";
}
