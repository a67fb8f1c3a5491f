namespace ZyrMobile.Net;

/// <summary>What a line that begins with a slash asks for.</summary>
public enum ChatCommand { None, FriendInvite, GuildInvite, Block, Unblock, WhisperBlock, WhisperUnblock, Whisper, Reply }
