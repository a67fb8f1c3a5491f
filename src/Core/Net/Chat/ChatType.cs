namespace ZyrMobile.Net;

/// <summary>Who hears a line of the chat. The server knows further numbers, which have no name here.</summary>
public enum ChatType : byte
{
    All = 1, Private, AllGm, Party, Guild, Global, Notice,
    Stall = 9,
    Union = 11,
    Npc = 13,
    Academy = 16,
}
