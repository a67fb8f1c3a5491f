/*
 * Carries out one command of a scene script by its word. Commands for bars, lights, pictures and
 * texts go to the overlay, those for the view to the camera and the shake, and sounds and music to
 * the audio if there is any. Any other word goes to the actors. A skill that has to wait puts a
 * command of its own back into the runner, which returns here later.
 */
using ZyrMobile.Stage.Game.Audio;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// What each word of a script does.
public sealed partial class ZyrQuestSceneFeature
{
    void Run(QuestScriptCommand command)
    {
        // A case whose condition fails does not end the switch: the command goes on to default,
        // where the actors ignore it unless its first argument names one of them.
        switch (command.Name)
        {
            case "S_Start": EnterScriptMode(QsRead.Start(command)!); break;
            case "S_End": Stop(); break;
            case "S_SubTitle": Overlay?.SetBars(QsRead.SubTitle(command)); break;
            case "S_Lighting": Overlay?.Add(QsRead.Lighting(command)!); break;
            case "S_TextureFade": Overlay?.Add(QsRead.TextureFade(command)); break;
            case "S_StaticCreateEx": Overlay?.Add(QsRead.StaticCreateEx(command), key => World.Text(key, "")); break;
            case "S_StaticRelease": Overlay?.Release(QsRead.StaticRelease(command)); break;
            case "S_SoundPlay" when QsRead.SoundPlay(command) is { Path.Length: > 0 } sound: ZyrAudio.Existing?.PlayPath(sound.Path); break;
            case "S_SetBGM" when QsRead.SetBgm(command) is { Name.Length: > 0 } music:
                hasMusic = true;
                ZyrAudio.Existing?.PlayChannel(music.Name, MusicChannels.SceneChannel);
                break;
            case "S_ViewSightRanger" when Scene.Current.First<ZyrEnvironment>() is { } land:
                // Below 0 means not saved yet. Only the first change saves the distance, so with
                // 500 before the scene and two changes after it, 500 is still what is remembered.
                if (viewDistance < 0)
                    viewDistance = land.ViewDistance;
                land.ViewDistance = OptionSet.SightDistance(QsRead.ViewSightRanger(command)!.Option);
                break;
            case "S_CameraCreate": camera.Create(QsRead.CameraCreate(command)!.WrapYaw); break;
            case "S_CameraInsert" when QsRead.CameraInsert(command) is { } key: camera.Insert(key); break;
            case "S_CameraStart":
                TakeRig();
                camera.Start();
                break;
            case "S_CameraTeleport":
                TakeRig();
                camera.Teleport(QsRead.CameraTeleport(command)!);
                break;
            case "S_CameraRelease": camera.Release(); break;
            case "S_CameraSetState": camera.SetState(QsRead.CameraSetState(command)!.State); break;
            case "S_CameraShake": shake.Start(QsRead.CameraShake(command)); break;
            case "S_DecoSkillTarget" when QsRead.DecoSkillTarget(command) is { } skill:
                // Queues the release at the command's time plus the delay: 1500 and 700 give 2200.
                // The sum is made as long and capped, so it cannot wrap to an early time. The word
                // has no case here, so default brings it to the actors, which look up the cast by
                // the deco name.
                if (actors.SkillTarget(skill))
                    runner!.Add(new((int)Math.Min((long)command.TimeMs + skill.DelayMs, int.MaxValue), ZyrQuestSceneActors.FireWord, [skill.Deco], command.Line));
                break;
            default: actors.Run(command); break;
        }
    }
}
