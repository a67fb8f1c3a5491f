namespace ZyrMobile.Net;

/// <summary>An academy that looks for members.</summary>
/// <param name="Type"><see cref="AcademyProtocol.TypeApprentice"/> or <see cref="AcademyProtocol.TypeAssistant"/>.</param>
/// <param name="Level8">The guardian's two levels.</param>
/// <param name="RefObjId">The guardian's character.</param>
/// <param name="Field20">Stands in the column of students.</param>
/// <param name="Field24">Members beside the guardian, as is <paramref name="Field28"/>.</param>
public sealed record MatchEntry(uint Id, uint AcademyId, byte Type, string Title, byte Level8 = 0, byte Level9 = 0, uint RefObjId = 0,
    string Name = "", uint Field20 = 0, byte HonorGrade = 0, uint Field24 = 0, uint Field28 = 0);

/// <summary>Somebody asks the guardian to take him.</summary>
/// <param name="First">Goes back with the answer, as does <paramref name="Second"/>.</param>
public sealed record AcademyJoinRequest(uint First, uint Second, byte Level8, byte Level9, uint RefObjId, string Name);

/// <summary>A change of the academy. What its kind doesn't have is empty.</summary>
public sealed record AcademyUpdate(byte Kind, uint MemberId = 0, byte Sub = 0, AcademyMember? Member = null, Academy? Academy = null, ushort Error = 0,
    uint Value = 0, string Title = "", string Text = "");
