/*
 * Tells logging, reports and encryption what an opcode is, without reading the packet. Rows is the
 * only place to edit; on first use of the class, Known is built from it, with one entry for each
 * opcode that joins the traits of its rows. NameOf and IsSecret look up Known and answer for
 * unknown opcodes too, with an empty name and false. All runs over Rows and AlwaysEnciphered over
 * Known, both anew at each enumeration. The tables are not changed after that, so lookups need no
 * lock.
 */
using System.Collections.Frozen;
using KestravaSecurityApi;
using ZyrMobile.Data;
using static ZyrMobile.Net.PacketTraits;

namespace ZyrMobile.Net;

/// <summary>What is known of a packet before anybody reads it.</summary>
[Flags]
public enum PacketTraits : byte
{
    /// <summary>The server sends it.</summary>
    In = 1,

    /// <summary>The game sends it.</summary>
    Out = 2,

    /// <summary>Leaves the game enciphered, whatever the packet itself says.</summary>
    Enciphered = 4,

    /// <summary>
    /// Carries keys, passwords, device identifiers or what players say to each other: its bytes never stand in a log or report.
    /// </summary>
    Secret = 8,
}

/// <summary>
/// The table of all packets. A new one gets one row, on one line, under the name of its feature; the lines of two
/// people who add at the same time are both kept (.gitattributes).
/// </summary>
public static class Opcodes
{
    /// <summary>
    /// Must stay above Known: static initialisers run in the order of the text, and Known would
    /// otherwise group a null array and make the whole class fail on first use. If an opcode has
    /// two rows, the first gives the name and the traits add up: In (1) with Out | Secret (10)
    /// makes 11. All still lists that opcode twice. A packet that goes both ways under one opcode,
    /// such as the friend invitation, needs just one row with In | Out. An empty name, as for
    /// 0x6107, looks to NameOf's callers like an unknown opcode.
    /// </summary>
    static readonly (ushort Opcode, string Name, PacketTraits Traits)[] Rows =
    [
        // Connection
        (Security.SetupOpcode, "key exchange", In | Out | Secret),
        (Security.AcceptOpcode, "key exchange done", Out),
        (ZyrConnection.OpcodeIdentity, "identity", In | Out | Enciphered),
        (ZyrConnection.OpcodePing, "ping", Out),

        // Gateway
        (GatewayProtocol.PatchRequest, "version check", Out | Enciphered),
        (GatewayProtocol.PatchResponse, "version check result", In),
        (GatewayProtocol.ShardListRequest, "server list request", Out | Enciphered),
        (GatewayProtocol.ShardListResponse, "server list", In),
        (GatewayProtocol.LoginRequest, "login", Out | Enciphered | Secret),
        (GatewayProtocol.LoginResponse, "login result", In | Secret),
        (GatewayProtocol.NoticeRequest, "news request", Out),
        (GatewayProtocol.NoticeResponse, "news", In),
        (ImageCode.Challenge, "picture code", In),
        (ImageCode.Answer, "picture code answer", Out),
        (ImageCode.Result, "picture code result", In),
        (DeviceInfo.LoginRequestOpcode, "device", Out | Secret),
        (DeviceInfo.LoginRefusalOpcode, "device refused", In),
        (ClientIdentification.Opcode, "identification", In),
        (0x6107, "", Out | Enciphered), // never sent so far, but servers expect it enciphered

        // Updates
        (PatchProtocol.FileRequest, "file request", Out),
        (PatchProtocol.FileResult, "file result", In),
        (PatchProtocol.FileData, "file data", In),

        // Agent login and characters; the request for the characters carries the device too
        (AgentProtocol.AuthRequest, "world login", Out | Enciphered | Secret),
        (AgentProtocol.AuthResponse, "world login result", In),
        (AgentProtocol.CharacterAction, "character request", Out | Secret),
        (AgentProtocol.CharacterActionResponse, "character result", In),
        (LobbyUnity.RenameRequest, "rename", Out),
        (LobbyUnity.RenameResponse, "rename result", In),
        (LobbyUnity.BillingNotice, "billing notice", In),

        // Passcode
        (SecondaryPasscode.Opcode, "passcode", In),
        (SecondaryPasscode.GatewayRequestOpcode, "passcode at login", Out | Enciphered | Secret),
        (SecondaryPasscode.AgentRequestOpcode, "passcode request", Out | Enciphered | Secret),

        // Offline stall
        (OfflineStall.RequestOpcode, "offline stall request", Out),
        (OfflineStall.AnswerOpcode, "offline stall answer", In),
        (OfflineStall.LoginDialogOpcode, "offline stall open", In),
        (OfflineStall.EndRequestOpcode, "end offline stall", Out),

        // Settings from the server
        (ServerClientConfig.Opcode, "server settings", In),
        (ClientSettings.RequestOpcode, "settings request", Out),
        (ClientSettings.AnswerOpcode, "settings", In),

        // Entering and leaving the world
        (WorldProtocol.SelectCharacterRequest, "enter with character", Out),
        (WorldProtocol.SelectCharacterResponse, "enter result", In),
        (WorldProtocol.CharacterDataBegin, "character data begin", In),
        (WorldProtocol.CharacterData, "character data", In),
        (WorldProtocol.CharacterDataEnd, "character data end", In),
        (WorldProtocol.LoadingDone, "loading done", Out),
        (WorldProtocol.LoadingDoneExtra, "loading done (second)", Out),
        (LogoutProtocol.Request, "leave", Out),
        (LogoutProtocol.Response, "leave result", In),
        (LogoutProtocol.CancelRequest, "stay", Out),
        (LogoutProtocol.CancelResponse, "stay result", In),
        (LogoutProtocol.Done, "left", In),

        // World
        (SpawnReader.SingleSpawn, "single spawn", In),
        (SpawnReader.SingleDespawn, "despawn", In),
        (SpawnReader.GroupBegin, "group spawn begin", In),
        (SpawnReader.GroupEnd, "group spawn end", In),
        (SpawnReader.GroupData, "group spawn data", In),
        (CelestialProtocol.UniqueIdAndClock, "my unique id + world clock", In),
        (CelestialProtocol.Clock, "world clock", In),
        (SpawnReader.RuntimeStateChange, "gate state", In),
        (ServerClock.SyncOpcode, "server date", In),
        (ExpProtocol.Update, "experience", In),

        // Movement
        (MovementProtocol.MoveRequest, "move request", Out),
        (MovementProtocol.MoveUpdate, "movement", In),
        (MovementProtocol.StopUpdate, "movement stop", In),
        (MovementProtocol.AngleUpdate, "turn", In),
        (MovementProtocol.SpeedUpdate, "speed", In),
        (MovementNav.PlacedOpcode, "placement", In),
        (KeyWalkProtocol.StopRequest, "stop request", Out),
        (KeyWalkProtocol.TurnRequest, "turn request", Out),
        (MotionRules.PickUp, "picking up", In),
        (SkillSpeed.Opcode, "cast speed", In),

        // Actions
        (ActionProtocol.ActionRequest, "action request", Out),
        (ActionProtocol.PetCommand, "pet command", Out),
        (ActionProtocol.StateRequest, "walk, run or sit", Out),
        (ActionProtocol.EmotionRequest, "emotion", In | Out),
        (ActionProtocol.MarkRequest, "head marks request", Out),
        (ActionProtocol.MarkAnswer, "head marks", In),
        (ActionProtocol.DropReleased, "drop released", In),
        (ActionProtocol.FortressReturnRequest, "return to fortress", Out),
        (ActionProtocol.AssistRequest, "assist", Out),
        (ActionProtocol.PvpModeRequest, "free fight or inspection request", Out),

        // Fights
        (CombatProtocol.SelectRequest, "select", Out),
        (CombatProtocol.SelectAnswer, "selected", In),
        (CombatProtocol.ActionAnswer, "action result", In),
        (CombatProtocol.Vitals, "HP/MP update", In),
        (CombatProtocol.Stats, "character stats", In),
        (WorldProtocol.TeleportBegins, "teleport", In),
        (CombatProtocol.TeleportConfirm, "teleport confirmed", Out),
        (CombatProtocol.SkillBegin, "skill/attack begin", In),
        (CombatProtocol.SkillEnd, "skill/attack result", In),
        (CombatProtocol.Returned, "returned damage", In),
        (CombatProtocol.Resurrection, "resurrection request", Out),
        (CombatProtocol.RebirthMode, "rebirth mode", In),
        (CombatProtocol.LevelUp, "level up", In),
        (CombatProtocol.DamageNumber, "damage number", In),
        (CombatProtocol.ItemUseEffect, "item use effect", In),
        (HawkProtocol.Attack, "hawk attack", In),
        (PkRules.State, "entity state", In),
        (PkRules.PvpMode, "free fight result", In),
        (FreePvpProtocol.StateBegin, "fighting mode changes", In),
        (FreePvpProtocol.StateEnd, "fighting mode stays", In),
        (FreePvpProtocol.Arena, "arena", In),
        (BerserkRules.VuveLevelUpdate, "berserk title", In),
        (PkRules.GuildTag, "guild tag", In),
        (PkRules.GuildFlag, "guild at war", In),
        (GuildWarProtocol.WarList, "guild wars", In),
        (GuildProtocol.Update, "guild war update", In),
        (GuildProtocol.InfoEnd, "guild data end", In),
        (JobSuitRules.StateUpdate, "job state", In),
        (BuffProtocol.Added, "buff", In),
        (BuffProtocol.Traced, "linked buff", In),
        (BuffProtocol.Removed, "buffs removed", In),
        (BuffProtocol.RemainTime, "buff time", In),
        (BoardItems.LinkedAdded, "bundle", In),
        (BoardItems.LinkedRemoved, "bundle item removed", In),
        (BoardItems.LinkedRefilled, "bundle item refilled", In),
        (BoardItems.LinkedUsed, "bundle item used", In),
        (BoardItems.TicketAdded, "ticket", In),
        (BoardItems.TicketAdded2, "ticket (second)", In),
        (BoardItems.TicketRemoved, "ticket removed", In),
        (BoardItems.PauseOpcode, "pause timed item", Out),
        (CompositeItemRules.UseRequestOpcode, "bundle item use", Out),

        // The player's own state
        (StateProtocol.StateInfo, "bad states", In),
        (StateProtocol.PkPenalty, "murderer level", In),
        (StateProtocol.PkDaily, "kills today", In),
        (StateProtocol.PkTotal, "kills", In),
        (StateProtocol.Points, "gold or points", In),
        (StateProtocol.BerserkRequest, "go berserk", Out),
        (BerserkTime.ItemEffect, "item effect", In),
        (BerserkTime.ItemEffectEnd, "item effect end", In),

        // Chat
        (ChatProtocol.Receive, "chat", In | Secret),
        (ChatProtocol.SendRequest, "chat request", Out | Secret),
        (ChatProtocol.SendResponse, "chat result", In),
        (ChatSendLock.ServerBlockOpcode, "chat blocked", In),

        // Community
        (CommunityProtocol.FriendInvite, "friend invitation", In | Out),
        (CommunityProtocol.FriendInviteResponse, "friend invitation result", In),
        (CommunityProtocol.FriendAnswer, "answer to a friend invitation", Out),
        (CommunityProtocol.FriendDelete, "delete friend", Out),
        (CommunityProtocol.FriendDeleteResponse, "delete friend result", In),
        (CommunityProtocol.FriendList, "friends", In),
        (CommunityProtocol.Notice, "community notice", In),
        (CommunityProtocol.LetterList, "letter list request", Out),
        (CommunityProtocol.LetterListResponse, "letter list", In),
        (CommunityProtocol.LetterRead, "letter text request", Out),
        (CommunityProtocol.LetterReadResponse, "letter text", In | Secret),
        (CommunityProtocol.LetterSend, "letter", Out | Secret),
        (CommunityProtocol.LetterSendResponse, "letter result", In),
        (CommunityProtocol.LetterSendMany, "letter to many", Out | Secret),
        (CommunityProtocol.LetterSendManyResponse, "letter to many result", In),
        (CommunityProtocol.LetterDelete, "delete letter", Out),
        (CommunityProtocol.LetterDeleteResponse, "delete letter result", In),
        (CommunityProtocol.Block, "whisper block", Out),
        (CommunityProtocol.BlockResponse, "whisper block result", In),

        // Guilds and unions
        (GuildProtocol.InfoBegin, "guild begin", In),
        (GuildProtocol.InfoData, "guild data", In),
        (GuildProtocol.GuildLineCleared, "guild tag gone", In),
        (GuildProtocol.UnionInfo, "union", In),
        (GuildProtocol.PositionChanged, "guild post", In),
        (GuildProtocol.GrantNameChanged, "guild title", In),
        (GuildProtocol.CreateRequest, "found a guild", Out),
        (GuildProtocol.CreateResponse, "guild founded", In),
        (GuildProtocol.DisbandRequest, "disband the guild", Out),
        (GuildProtocol.DisbandResponse, "guild disbanded", In),
        (GuildProtocol.LeaveRequest, "leave the guild", Out),
        (GuildProtocol.LeaveResponse, "guild left", In),
        (GuildProtocol.InviteRequest, "guild invitation", Out),
        (GuildProtocol.InviteResponse, "guild invitation result", In),
        (GuildProtocol.ExpelRequest, "expel from the guild", Out),
        (GuildProtocol.ExpelResponse, "expelled from the guild", In),
        (GuildProtocol.DonateRequest, "guild donation", Out),
        (GuildProtocol.DonateResponse, "guild donation result", In),
        (GuildProtocol.NoticeRequest, "guild notice", Out | Secret),
        (GuildProtocol.NoticeResponse, "guild notice result", In),
        (GuildProtocol.LevelUpRequest, "raise the guild", Out),
        (GuildProtocol.LevelUpResponse, "guild raised", In),
        (GuildProtocol.UnionInviteRequest, "union invitation", Out),
        (GuildProtocol.UnionInviteResponse, "union invitation result", In),
        (GuildProtocol.UnionLeaveRequest, "leave the union", Out),
        (GuildProtocol.UnionLeaveResponse, "union left", In),
        (GuildProtocol.UnionExpelRequest, "expel from the union", Out),
        (GuildProtocol.UnionExpelResponse, "expelled from the union", In),
        (GuildProtocol.PositionRequest, "give a guild post", Out),
        (GuildProtocol.PositionResponse, "guild post result", In),
        (GuildProtocol.PermissionsRequest, "guild rights", Out),
        (GuildProtocol.PermissionsResponse, "guild rights result", In),
        (GuildProtocol.GrantNameRequest, "give a guild title", Out),
        (GuildProtocol.GrantNameResponse, "guild title result", In),
        (GuildProtocol.GpRequest, "give guild points", Out),
        (GuildProtocol.GpResponse, "guild points result", In),
        (UnionProtocol.CrestChanged, "crest changed", In),

        // A guild's keeper
        (GuildKeeperProtocol.MasterLeaveRequest, "hand the guild over", Out),
        (GuildKeeperProtocol.MasterLeaveResponse, "guild handed over", In),
        (GuildKeeperProtocol.ReleaseRequest, "call an election", Out),
        (GuildKeeperProtocol.ReleaseResponse, "election called", In),
        (GuildKeeperProtocol.VoteInfoRequest, "election request", Out),
        (GuildKeeperProtocol.VoteInfoResponse, "election", In),
        (GuildKeeperProtocol.VoteRequest, "vote", Out),
        (GuildKeeperProtocol.VoteResponse, "vote result", In),
        (GuildKeeperProtocol.VoteNewsOp, "election news", In),
        (GuildKeeperProtocol.CompensationRequest, "war compensation request", Out),
        (GuildKeeperProtocol.CompensationResponse, "war compensation", In),
        (GuildKeeperProtocol.CompensationTakeRequest, "take war compensation", Out),
        (GuildKeeperProtocol.CompensationTakeResponse, "war compensation taken", In),
        (GuildKeeperProtocol.GpHistoryRequest, "guild point history request", Out),
        (GuildKeeperProtocol.GpHistoryResponse, "guild point history", In),
        (GuildKeeperProtocol.StorageOpenRequest, "open guild storage", Out),
        (GuildKeeperProtocol.StorageOpenResponse, "guild storage opened", In),
        (GuildKeeperProtocol.StorageCloseRequest, "close guild storage", Out),
        (GuildKeeperProtocol.StorageCloseResponse, "guild storage closed", In),
        (GuildKeeperProtocol.StorageDataRequest, "guild storage request", Out),
        (GuildKeeperProtocol.StorageDataResponse, "guild storage result", In),
        (GuildKeeperProtocol.StorageBegin, "guild storage begin", In),
        (GuildKeeperProtocol.StorageChunk, "guild storage data", In),
        (GuildKeeperProtocol.StorageEnd, "guild storage end", In),

        // Wars of guilds
        (GuildWarProtocol.Request, "guild war offer", In | Out),
        (GuildWarProtocol.RequestResponse, "guild war offer result", In),
        (GuildWarProtocol.EndRequest, "end a guild war", Out),
        (GuildWarProtocol.EndResponse, "guild war end result", In),

        // Party
        (PartyProtocol.CreateRequest, "form party", Out),
        (PartyProtocol.CreateResponse, "form party result", In),
        (PartyProtocol.LeaveRequest, "leave party", Out),
        (PartyProtocol.InviteRequest, "party invitation", Out),
        (PartyProtocol.InviteResponse, "party invitation result", In),
        (PartyProtocol.KickRequest, "banish from party", Out),
        (PartyProtocol.JoinResponse, "join party result", In),
        (PartyProtocol.Info, "party", In),
        (PartyProtocol.Update, "party change", In),
        (PartyProtocol.Distributed, "party share", In),
        (PartyProtocol.MatchRegisterRequest, "register party", Out),
        (PartyProtocol.MatchRegisterResponse, "register party result", In),
        (PartyProtocol.MatchModifyRequest, "change registered party", Out),
        (PartyProtocol.MatchModifyResponse, "change registered party result", In),
        (PartyProtocol.MatchDeleteRequest, "delete registered party", Out),
        (PartyProtocol.MatchDeleteResponse, "delete registered party result", In),
        (PartyProtocol.MatchListRequest, "registered parties request", Out),
        (PartyProtocol.MatchListResponse, "registered parties", In),
        (PartyProtocol.MatchJoin, "join registered party", In | Out),
        (PartyProtocol.MatchJoinResponse, "join registered party result", In),
        (PartyProtocol.MatchAnswer, "answer to who wants to join", Out),

        // Academies
        (AcademyProtocol.Info, "academy", In),
        (AcademyProtocol.Update, "academy update", In),
        (AcademyProtocol.DisbandRequest, "disband the academy", Out),
        (AcademyProtocol.DisbandResponse, "academy disbanded", In),
        (AcademyProtocol.InviteRequest, "academy invitation", Out),
        (AcademyProtocol.InviteResponse, "academy invitation result", In),
        (AcademyProtocol.BanRequest, "ban from the academy", Out),
        (AcademyProtocol.BanResponse, "banned from the academy", In),
        (AcademyProtocol.LeaveRequest, "leave the academy", Out),
        (AcademyProtocol.LeaveResponse, "academy left", In),
        (AcademyProtocol.GraduateRequest, "graduate", Out),
        (AcademyProtocol.GraduateResponse, "graduated", In),
        (AcademyProtocol.GraduateMemberRequest, "graduate somebody", Out),
        (AcademyProtocol.GraduateMemberResponse, "somebody graduated", In),
        (AcademyProtocol.NoticeRequest, "academy notice", Out | Secret),
        (AcademyProtocol.NoticeResponse, "academy notice result", In),
        (AcademyProtocol.MatchRegister, "seek academy members", Out),
        (AcademyProtocol.MatchRegisterResponse, "seek academy members result", In),
        (AcademyProtocol.MatchModify, "seek others", Out),
        (AcademyProtocol.MatchModifyResponse, "seek others result", In),
        (AcademyProtocol.MatchDelete, "seek no more members", Out),
        (AcademyProtocol.MatchDeleteResponse, "seek no more members result", In),
        (AcademyProtocol.MatchPage, "academies request", Out),
        (AcademyProtocol.MatchPageResponse, "academies", In),
        (AcademyProtocol.MatchJoin, "join an academy", In | Out),
        (AcademyProtocol.MatchJoinResponse, "join an academy result", In),
        (AcademyProtocol.JoinAnswer, "academy answer", Out),
        (AcademyKeeperProtocol.EstablishRequest, "found an academy", Out),
        (AcademyKeeperProtocol.EstablishResponse, "academy founded", In),
        (AcademyKeeperProtocol.HonorRankingRequest, "honour ranking request", Out),
        (AcademyKeeperProtocol.HonorRankingResponse, "honour ranking", In),
        // Travel by way of NPCs
        (NpcTravelProtocol.SummonList, "whom one can call", Out),
        (NpcTravelProtocol.SummonListResponse, "those whom one can call", In),
        (NpcTravelProtocol.SummonRequest, "call a party member", In | Out),
        (NpcTravelProtocol.SummonRequestResponse, "call result", In),
        (NpcTravelProtocol.SummonAnswer, "answer to a call", Out),
        (NpcTravelProtocol.SummonAnswerResponse, "answer to a call result", In),
        (NpcTravelProtocol.DungeonExit, "leave dungeon", Out),
        (NpcTravelProtocol.DungeonExitResponse, "leave dungeon result", In),
        (NpcTravelProtocol.FlagWarRequest, "join or leave the flag war", Out),
        (NpcTravelProtocol.FlagWarNotice, "flag war", In),
        (NpcTravelProtocol.ArenaRequest, "arena request", Out),

        // Scenes
        (QuestSceneProtocol.Play, "scripted scene", In),

        // Trade between players
        (ExchangeProtocol.Request, "exchange request", Out),
        (ExchangeProtocol.RequestResponse, "exchange answer", In),
        (ExchangeProtocol.ConfirmRequest, "confirm offer", Out),
        (ExchangeProtocol.ConfirmResponse, "offer confirmed", In),
        (ExchangeProtocol.AcceptRequest, "accept exchange", Out),
        (ExchangeProtocol.AcceptResponse, "exchange accepted", In),
        (ExchangeProtocol.CancelRequest, "cancel exchange", Out),
        (ExchangeProtocol.CancelResponse, "exchange cancel result", In),
        (ExchangeProtocol.Started, "exchange begins", In),
        (ExchangeProtocol.PartnerConfirmed, "partner confirmed", In),
        (ExchangeProtocol.Completed, "exchange done", In),
        (ExchangeProtocol.Cancelled, "exchange cancelled", In),
        (ExchangeProtocol.PartnerChanged, "partner's offer changed", In),
        (ExchangeProtocol.ItemList, "offered items", In),
        (StallProtocol.OpenRequest, "open stall", Out),
        (StallProtocol.OpenResponse, "stall open", In),
        (StallProtocol.CloseRequest, "close stall", Out),
        (StallProtocol.CloseResponse, "stall close result", In),
        (StallProtocol.VisitRequest, "visit stall", Out),
        (StallProtocol.VisitResponse, "visited stall", In),
        (StallProtocol.BuyRequest, "buy in stall", Out),
        (StallProtocol.BuyResponse, "bought in stall", In),
        (StallProtocol.LeaveRequest, "leave stall", Out),
        (StallProtocol.LeaveResponse, "stall left", In),
        (StallProtocol.UpdateRequest, "change stall", Out),
        (StallProtocol.UpdateResponse, "stall changed", In),
        (StallProtocol.Event, "stall event", In),
        (StallProtocol.Opened, "stall appears", In),
        (StallProtocol.Closed, "stall disappears", In),
        (StallProtocol.Renamed, "stall title", In),
        (BoothBuffs.Added, "paid item works", In),
        (BoothBuffs.Removed, "paid item ends", In),
        (BoothBuffs.UseRequest, "use a paid item", Out),
        (StallNetworkProtocol.SearchRequest, "stall network search", Out),
        (StallNetworkProtocol.SearchResponse, "stall network result", In),
        (StallNetworkProtocol.CloseRequest, "close stall network", Out),
        (StallNetworkProtocol.CloseResponse, "stall network closed", In),
        (StallNetworkProtocol.BuyRequest, "stall network purchase", Out),
        (StallNetworkProtocol.BuyResponse, "stall network purchase result", In),

        // Market
        (ConsignmentProtocol.ItemDetailRequest, "market details request", Out),
        (ConsignmentProtocol.ItemDetailResponse, "market details", In),
        (ConsignmentProtocol.CloseRequest, "close market", Out),
        (ConsignmentProtocol.CloseResponse, "market closed", In),
        (ConsignmentProtocol.RegisterRequest, "market registration", Out),
        (ConsignmentProtocol.RegisterResponse, "market registration result", In),
        (ConsignmentProtocol.CancelRequest, "market cancellation", Out),
        (ConsignmentProtocol.CancelResponse, "market cancellation result", In),
        (ConsignmentProtocol.BuyRequest, "market purchase", Out),
        (ConsignmentProtocol.BuyResponse, "market purchase result", In),
        (ConsignmentProtocol.SettleRequest, "market settlement", Out),
        (ConsignmentProtocol.SettleResponse, "market settlement result", In),
        (ConsignmentProtocol.SearchRequest, "market search", Out),
        (ConsignmentProtocol.SearchResponse, "market goods", In),
        (ConsignmentProtocol.MyItems, "own market goods", In),
        (ConsignmentProtocol.Notice, "market notice", In),
        (ConsignmentProtocol.TicketStart, "market ticket begins", In),
        (ConsignmentProtocol.TicketStatus, "market ticket", In),
        (ConsignmentProtocol.TicketEnd, "market ticket ends", In),

        // Stores and trade goods
        (StoreProtocol.BuyBackRequest, "buy back", Out),
        (StoreProtocol.BuyBackResponse, "buy back result", In),
        (StoreProtocol.RepairRequest, "repair", Out),
        (StoreProtocol.RepairResponse, "repair result", In),
        (CosProtocol.Information, "pet", In),
        (CosProtocol.Update, "pet update", In),
        (CosSaleRules.SellRequest, "pet sale", Out),
        (CosSaleRules.SellResponse, "pet sale result", In),
        (BargainGoods.NoticeOpcode, "notice", In),
        (SpecialtyTrade.MarketPrices, "trade goods' prices", In),
        (SpecialtyTrade.TradeLevel, "trade level", In),
        (SpecialtyTrade.QuoteRequest, "trade centre's prices request", Out),
        (SpecialtyTrade.QuoteResponse, "trade centre's prices", In),

        // Items
        (InventoryProtocol.MoveRequest, "item move", Out),
        (InventoryProtocol.MoveResponse, "item move result", In),
        (InventoryProtocol.UseRequest, "item use", Out | Enciphered),
        (InventoryProtocol.UseResponse, "item use result", In),
        (InventoryProtocol.DurabilityChange, "durability", In),
        (InventoryProtocol.EquipAdded, "item put on", In),
        (InventoryProtocol.EquipRemoved, "item taken off", In),
        (InventoryProtocol.AmmoCount, "ammunition", In),
        (InventoryProtocol.SpiritTime, "devil's spirit time", In),
        (HotkeyProtocol.SaveRequest, "quick place", Out),
        (StorageProtocol.DataRequest, "storage request", Out),
        (StorageProtocol.DataResponse, "storage result", In),
        (StorageProtocol.Begin, "storage begin", In),
        (StorageProtocol.Data, "storage data", In),
        (StorageProtocol.End, "storage end", In),
        (ExpansionProtocol.SizeChanged, "bag or storage size", In),
        (SkinChange.Changed, "another body", In),
        (DelayInfoProtocol.TeleportCancel, "cancel a scroll", Out),
        (StatProtocol.StrengthRequest, "more strength", Out),
        (StatProtocol.IntellectRequest, "more intellect", Out),
        (StatProtocol.StrengthResponse, "strength answer", In),
        (StatProtocol.IntellectResponse, "intellect answer", In),
        (SkillLearnProtocol.LearnSkillRequest, "learn a skill", Out),
        (SkillLearnProtocol.RaiseMasteryRequest, "raise a mastery", Out),
        (SkillLearnProtocol.LearnSkillResponse, "skill learned", In),
        (SkillLearnProtocol.RaiseMasteryResponse, "mastery raised", In),
        (SkillEditProtocol.WithdrawSkillRequest, "give a skill back", Out),
        (SkillEditProtocol.WithdrawMasteryRequest, "give a mastery back", Out),
        (SkillEditProtocol.WithdrawSkillResponse, "skill given back", In),
        (SkillEditProtocol.WithdrawMasteryResponse, "mastery given back", In),
        (SkillWithdrawal.NpcOpen, "NPC takes skills back", In),
        (ReputationProtocol.Request, "shrine reputation", Out),
        (ReputationProtocol.Answer, "shrine reputation", In),
        (ReputationProtocol.Refresh, "shrine points", Out),
        (ReputationProtocol.Points, "shrine points", In),
        (JobProtocol.JoinRequest, "join the league", Out),
        (JobProtocol.LeaveRequest, "leave the league", Out),
        (JobProtocol.AliasRequest, "job alias", Out),
        (JobProtocol.RankingRequest, "job ranking", Out),
        (JobProtocol.OutcomeRequest, "job outcome", Out),
        (JobProtocol.PreviousJobRequest, "previous jobs", Out),
        (JobProtocol.JoinAnswer, "league joined", In),
        (JobProtocol.LeaveAnswer, "league left", In),
        (JobProtocol.AliasAnswer, "job alias", In),
        (JobProtocol.RankingAnswer, "job ranking", In),
        (JobProtocol.OutcomeAnswer, "job outcome", In),
        (JobProtocol.PreviousJobAnswer, "previous jobs", In),
        (JobProtocol.Update, "job experience", In),
        (ReverseExtraProtocol.SpotsRequestOpcode, "save a place", Out),
        (ReverseExtraProtocol.ListOpcode, "saved places", In),
        (ReverseExtraProtocol.SavedOpcode, "a saved place", In),
        (ItemReuseDelays.SavedDelays, "saved delays", In),
        (ItemReuseDelays.WarpState, "waiting times", In),
        (InspectProtocol.Answer, "inspection", In),

        // Notices
        (NoticeProtocol.GachaAnnounce, "prize won", In),
        (NoticeProtocol.GmPunishment, "punishment", In),
        (NoticeProtocol.TalkNotice, "call of an NPC", In),
        (SystemLines.SafeTrade, "safe trade", In),
        (SystemLines.AcademyBuffTime, "academy buff's time", In),
        (SystemLines.AcademyBuff, "academy buff", In),
        (SystemLines.ServerEvent, "server's missions", In),

        // Weather
        (WeatherProtocol.Weather, "weather", In),
        (WeatherProtocol.EventState, "event state", In),
        // NPCs and gates
        (NpcProtocol.OpenRequest, "NPC service request", Out),
        (NpcProtocol.OpenResponse, "NPC service", In),
        (NpcProtocol.CloseRequest, "end talk", Out),
        (NpcProtocol.CloseResponse, "talk ended", In),
        (NpcProtocol.TeleportRequest, "teleport request", Out),
        (NpcProtocol.TeleportResponse, "teleport result", In),
        (NpcProtocol.ReturnPointRequest, "return point request", Out),
        (NpcProtocol.ReturnPointResponse, "return point", In),
        (FortressBook.Notice, "fortress notice", In),
        (WorldMapFortress.ManageOpcode, "fortress order answered", In),

        // Questions
        (SimpleQuestionProtocol.Opcode, "question", In | Out),

        // Their features are still to come: a row moves to its feature and names that protocol's constant
        (0x74CC, "account lock", Out | Secret),
        (0xAAC2, "signing value", In | Secret),
        (CodeNotification.Opcode, "coded notice", In),
    ];

    // Two rows of one opcode, which a merge can leave, count together: secrets stay secret.
    static readonly FrozenDictionary<ushort, (string Name, PacketTraits Traits)> Known = Rows
        .GroupBy(row => row.Opcode)
        .ToFrozenDictionary(rows => rows.Key, rows => (rows.First().Name, rows.Aggregate(default(PacketTraits), (sum, row) => sum | row.Traits)));

    /// <summary>All opcodes in the order of the table.</summary>
    public static IEnumerable<ushort> All => Rows.Select(row => row.Opcode);

    /// <summary>What leaves the game enciphered, whatever the packet itself says.</summary>
    public static IEnumerable<ushort> AlwaysEnciphered => Known.Where(row => row.Value.Traits.HasFlag(Enciphered)).Select(row => row.Key);

    /// <summary>What a packet is for, in logs; empty for an unknown one.</summary>
    public static string NameOf(ushort opcode) => Known.TryGetValue(opcode, out var row) ? row.Name : "";

    /// <summary>
    /// Asks the joined traits, so one row marked Secret is enough even if another row of the same
    /// opcode lacks it. An opcode without a row gives false, so a new packet that carries secrets
    /// needs its row, with Secret, before it is first sent or received. Enciphered doesn't count as
    /// secret: the version check has Out | Enciphered (6) and gives false, while the login has Out
    /// | Enciphered | Secret (14) and gives true. Directions are judged alike: the login result,
    /// which comes in, is secret too.
    /// </summary>
    public static bool IsSecret(ushort opcode) => Known.TryGetValue(opcode, out var row) && row.Traits.HasFlag(Secret);
}
