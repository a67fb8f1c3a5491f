/*
 * Checks that the generated practice world holds the controls, pictures and captions that are
 * looked up in it. PracticeInterface writes the files to a temporary folder and opens that folder
 * as a GameFileSystem; xUnit shares this one fixture among the tests of the class and disposes it
 * after them. PracticeLayoutTests reads layouts through the shared InterfaceRegistry for that file
 * system. Two theories look for fixed ids and names, while other tests walk through whole layouts
 * and the binary under bar to catch references that lead nowhere.
 */
using System.Text;
using ZyrMobile.Practice;
using ZyrMobile.Practice.Files;
using ZyrMobile.Practice.InterfaceArt;
using ZyrMobile.Practice.Layouts;
using ZyrMobile.Practice.Tables;
using ZyrMobile.Tests.Core.Files;

namespace ZyrMobile.Tests.Core.Formats;

/// <summary>The practice world's layouts, their pictures and texts, written once.</summary>
public sealed class PracticeInterface : IDisposable
{
    readonly TempFolder folder = new();

    /// <summary>
    /// Everything is written before the file system is opened, so that it opens on a complete
    /// folder.
    /// </summary>
    public PracticeInterface()
    {
        var practice = new PracticeFolder(folder.Path);
        LayoutFiles.Write(practice);
        InterfacePictures.Write(practice);
        IconArt.Write(practice);
        TextTables.Write(practice);
        Files = GameFileSystem.Open(folder.Path);
    }

    /// <summary>
    /// The fixture owns this file system; tests read from it but must not dispose it, as later
    /// tests still use it.
    /// </summary>
    public GameFileSystem Files { get; }

    public void Dispose()
    {
        // The file system goes first, since files it still held open could keep the folder from
        // being removed.
        Files.Dispose();
        folder.Dispose();
    }
}

/// <summary>What the program looks up in the layouts of the practice world.</summary>
public sealed class PracticeLayoutTests(PracticeInterface practice) : IClassFixture<PracticeInterface>
{
    readonly GameFileSystem files = practice.Files;
    /// <summary>
    /// xUnit creates the test class anew for each case, so these fields are set each time; asking
    /// for the shared registry avoids building one here.
    /// </summary>
    readonly InterfaceRegistry registry = InterfaceRegistry.Shared(practice.Files);
    /// <summary>
    /// The text table is kept as one UTF-16 string, because the tests only ask whether a key occurs
    /// in it between two tabs.
    /// </summary>
    readonly string texts = Encoding.Unicode.GetString(practice.Files.Read("Media", RefObjectTable.TextDataDir + "textuisystem.txt")!);

    /// <summary>
    /// Each row gives a file, a section and the ids that must exist in just that section; a control
    /// of the same id elsewhere does not help. Assert.All goes on after a failure, so a run reports
    /// the missing ids of a row together. A missing file or section fails as a null reference
    /// instead.
    /// </summary>
    [Theory]
    [InlineData("pstitle.txt", "Title", "1 2 3 4 5 7 8 9 10 11 12 13 14 55 56 70 500")]
    [InlineData("pscharacterselect.txt", "Select", "1 2 3 4 9 10 11 12 13 14 15 16 17 18 19 20 21 22 23 24 25 26 27 28 45 46 47 48 49 50 51 500 501 900 920 940")]
    [InlineData("pscharactercreatechina.txt", "CreateChina", "1 2 3 5 6 7 8 9 10 11 12 13 14 500")]
    [InlineData("pscharactercreate_europe.txt", "CreateEurope", "1 2 3 5 6 7 8 9 10 11 12 13 14 500")]
    [InlineData("ifmessagebox.txt", "MsgBoxINIF", "1 2 3 4 8 9 200 201 202")]
    [InlineData("ifspincontrol.txt", "Create", "0 1 2")]
    [InlineData("ifquickstatewnd.txt", "Create", "1 2")]
    public void ScreensFindTheirControlsById(string file, string section, string ids) =>
        Assert.All(ids.Split(' '), id => Assert.NotNull(registry.Layout(file)!.Section(section)!.FindId(int.Parse(id))));

    /// <summary>
    /// Names are listed without their common prefix, so EDIT_ID is looked up as GDR_EDIT_ID. The
    /// search runs in the named section, not in the whole layout, so moving a control to another
    /// section breaks its row even if the name stays.
    /// </summary>
    [Theory]
    [InlineData("pstitle.txt", "Login", "EDIT_ID EDIT_PASS BTN_SERVER STA_SERVER STA_CHANNELMESSAGE BTN_CHANNEL STA_CHANNEL STATIC4")]
    [InlineData("pstitle.txt", "Server", "SLI_SERVER LIST_SERVER")]
    [InlineData("pstitle.txt", "Slider", "BTN_PREV BTN_NEXT BTN_THUMB")]
    [InlineData("pstitle.txt", "UnityServer", "PML_UNITY_SERVER SLI_UNITY_PML VSC_UNITY_SERVER")]
    [InlineData("pscharacterselect.txt", "Select", "BTN_START TEXT_MESSAGE STA_NAMEPAGE LOADING_EUROPE LOADING_CHINA LOADINGFRAME LOADINGG LOADING_STA")]
    [InlineData("pscharacterselect.txt", "Info", "STA_NAME GAU_HP GAU_MP STA_EXP STA_SP STA_LEVEL")]
    [InlineData("pscharacterselect.txt", "Warning", "STA_WNAME TB_INFO BTN_WACCEPT BTN_WCANCEL")]
    [InlineData("pscharacterselect.txt", "Remain", "PML_WREMINTIME2 REMAING")]
    [InlineData("pscharacterselect.txt", "ServerUnity", "PML_SUINFO VSC_SUINFO BTN_SUACCEPT")]
    [InlineData("pscharacterselect.txt", "ChangeName", "STA_CHANGENAME TEXT_CHANGENAME STA_BEFORENAME STA_AFTERNAME EDIT_BEFORENAME EDIT_AFTERNAME BTN_CNCHECK BTN_CNACCEPT BTN_CNCANCEL")]
    [InlineData("pscharacterselect.txt", "NameDuplicate", "TB_NDTEXT BTN_NDOK")]
    [InlineData("pscharactercreatechina.txt", "Custom", "EDIT_NAME BTN_CHECK BTN_MALE BTN_FEMALE SLI_FIGURE SLI_HEIGHT SLI_VOLUME SLI_PROTECTOR SLI_WEAPON")]
    [InlineData("pscharactercreate_europe.txt", "Rotate", "BTN_ZOOM BTN_LROTATE BTN_RROTATE")]
    [InlineData("pscharactercreate_europe.txt", "Explain", "STA_EXPLAINNAME TEXT_EXPLAIN")]
    [InlineData("pscharactercreate_europe.txt", "WCreate", "STATIC1 STA_WNAME BTN_WCREATE BTN_WCANCEL")]
    [InlineData("ifmessagebox.txt", "Create", "MSGBOX_BG")]
    [InlineData("ifmessagebox.txt", "MsgBoxSimple", "SIMPLE_TEXTBOX_MESSAGE SIMPLE_BTN_OK SIMPLE_BTN_CANCEL")]
    [InlineData("ifmessagebox.txt", "MsgBoxInsertMsg", "MB_INSERT_MSG_EDIT_BG MB_INSERT_MSG_EDIT_FRAME MB_INSERT_MSG_TITLE MB_INSERT_MSG_EDIT MB_INSERT_MSG_BTN_OK MB_INSERT_MSG_BTN_CANC")]
    [InlineData("ifconfirmbox.txt", "Create", "BIC_IMAGECODE EDT_CODEIN BTN_ACCEPT")]
    [InlineData("ifcheckbox.txt", "Create", "STATIC_SELECTED")]
    [InlineData("ifverticalscroll.txt", "Create", "IFVS_BTN_SCROLLUP IFVS_BTN_SCROLLDOWN IFVS_BTN_SCROLLTHUMB")]
    [InlineData("ifhorizontalscroll.txt", "Create", "IFHS_BTN_SCROLLLEFT IFHS_BTN_SCROLLRIGHT IFHS_BTN_SCROLLTHUMB")]
    [InlineData("ifhscroll_option.txt", "Create", "IFHS_BTN_SCROLLLEFT IFHS_BTN_SCROLLRIGHT IFHS_BTN_SCROLLTHUMB")]
    [InlineData("ifsliderctrl.txt", "Create", "SLIDER_CTRL_BTN_PREV SLIDER_CTRL_BTN_NEXT SLIDER_CTRL_BTN_THUMB")]
    public void WindowsFindTheirControlsByName(string file, string section, string names) =>
        Assert.All(names.Split(' '), name => Assert.NotNull(registry.Layout(file)!.Section(section)!.Find("GDR_" + name)));

    [Fact]
    public void AllPicturesAndCaptionsExist()
    {
        // The query is lazy and loads the layouts as the loop below advances. Backslashes become
        // slashes first because Path.GetFileName splits at a backslash only on Windows, and the
        // registry is asked by bare file name.
        var controls = from path in files.ListFiles("Media", "resinfo", ".txt")
                       let file = Path.GetFileName(path.Replace('\\', '/'))
                       from section in registry.Layout(file)!.Sections
                       from control in section.Controls
                       select (Where: $"{file} {control}", control.Ddj, control.Text, IsBar: control.Class == "CIFBarWnd");
        foreach (var (where, picture, text, isBar) in controls)
        {
            // A picture name ending in an underscore is the stem of a set of pieces, and one piece
            // is looked up for the whole set: left.ddj for a CIFBarWnd, left_up.ddj otherwise. So
            // frame_ would need frame_left_up.ddj.
            if (picture != null)
                Assert.True(files.Exists("Media", picture.EndsWith('_') ? picture + (isBar ? "left.ddj" : "left_up.ddj") : picture), $"{where} lacks {picture}");
            // The program has the texts of extra features itself.
            if (!string.IsNullOrEmpty(text) && (RankingPackets.English(text) ?? FortressCounterPackets.English(text) ?? EventRegisterPackets.English(text)) == null)
                Assert.True(texts.Contains($"\t{text}\t"), $"{where} lacks {text}");
        }
    }

    [Fact]
    public void TheUnderBarHasItsControls()
    {
        // This window comes from a binary 2dt file, so it is parsed directly and not through the
        // registry.
        var controls = Ui2dt.Parse(files.Read("Media", @"res_ui\nifundermenubar.2dt")!);
        var ids = controls.Select(control => control.Id).ToHashSet();
        // The ranges stand for ids 20 to 29 and 40 to 50.
        int[] wanted = [4, 5, 6, 7, 8, 9, 10, 12, 13, 14, 15, 16, 17, 18, 19, .. Enumerable.Range(20, 10), .. Enumerable.Range(40, 11),
            57, 59, 62, 83, 93, 96, 98, 99, 102, 103, 104, 105, 108, 111, 114, 115, 117, 120, 123, 126];
        // Only missing ids fail, and they appear in the message; further controls are allowed.
        Assert.Empty(wanted.Except(ids));

        // Id 0 is known from the start because it is the parent of controls at the top.
        var known = new HashSet<int> { 0 };
        foreach (var control in controls)
        {
            Assert.True(known.Contains(control.ParentId), $"{control} stands before its parent");
            // The id is added only after the check, so a control that names itself or a later one
            // as parent fails. With 4 under 0 and then 20 under 4 the order holds; the other way
            // round, 20 would be refused.
            known.Add(control.Id);
            // Either picture may be empty, and stems are again checked by their left_up piece.
            Assert.All(new[] { control.Picture, control.Picture2 }, picture =>
                Assert.True(picture == "" || files.Exists("Media", picture.EndsWith('_') ? picture + "left_up.ddj" : picture), $"{control} lacks a picture"));
            // The tabs on both sides make the whole key match, so one that is merely part of a
            // longer key does not pass.
            Assert.True(control.TextKey == "" || texts.Contains($"\t{control.TextKey}\t"), $"{control} lacks a caption");
        }
    }

    [Fact]
    public void TheBenchmarkBagHas200Controls()
    {
        // The window is found by its class and leads to its layout file, so a broken link between
        // the two fails here before anything is counted.
        var bag = registry.Window("CIFPracticeBag")!;
        Assert.Equal(200, registry.Layout(bag.LayoutFile)!.Section("Create")!.Controls.Count);
    }
}
