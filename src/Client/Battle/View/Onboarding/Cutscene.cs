/*
 * Plays a camera flight on request and hands the view over between the battle's camera and its
 * own. Once the map has loaded, it collects the path, both cameras and the canvases of the battle
 * interface, and becomes ready two seconds later. StartCutscene only records the request; OnFrame
 * starts the flight when both the request and the readiness are there. The end of the path calls
 * EndCutscene, which restores the view unless told otherwise and then informs the listener.
 */
using Duskroll.Battle.Maps.Motion;
using Duskroll.Battle.Net;
using Duskroll.Battle.View.Cameras;
using Duskroll.Battle.View.Hud;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;

namespace Duskroll.Battle.View.Onboarding;

/// <summary>Moves its own camera along a path, then switches back to the battle's camera. Belongs on the object that has the path and the
/// camera.</summary>
public sealed class Cutscene : Component
{
    private const float ReadyTime = 2;

    private readonly List<Canvas> _gameCanvases = [];
    private FlyPath? _flyPath;
    private Camera? _camera;
    private GameCamera? _gameCamera;
    /// <summary>
    /// A pending request. It survives until _init is set, so StartCutscene may be called before the
    /// map is ready.
    /// </summary>
    private bool _startCutscene;
    private bool _init;

    public Action? CutSceneStarted { get; set; }

    public Action? CutSceneEnded { get; set; }

    /// <summary>Whether it starts when the map has been loaded.</summary>
    public bool PlayOnStart { get; init; }

    /// <summary>Whether the interface is hidden meanwhile.</summary>
    public bool DisablePlayerInput { get; init; } = true;

    /// <summary>Whether the flight starts at the position of the battle's camera; below it, whether it ends there.</summary>
    public bool StartInterpolateTransaction { get; init; }

    public bool EndInterpolateTransaction { get; init; }

    public bool DontRestoreCameraOnFinish { get; init; }

    /// <summary>
    /// Raises CutSceneStarted at once, even if the flight itself still has to wait for the
    /// readiness.
    /// </summary>
    public void StartCutscene()
    {
        _startCutscene = true;
        CutSceneStarted?.Invoke();
    }

    public void EndCutscene()
    {
        // With DontRestoreCameraOnFinish the flight's camera stays on, and the hidden canvases
        // stay hidden too.
        if (!DontRestoreCameraOnFinish)
        {
            SwitchCameras(_camera, _gameCamera?.Get<Camera>());
            if (DisablePlayerInput)
                SetCanvases(true);
        }
        CutSceneEnded?.Invoke();
    }

    public static void SwitchCameras(Camera? fromCam, Camera? toCam)
    {
        // The new camera goes on before the old one goes off, so that there is no moment with both
        // disabled. A null camera is skipped.
        toCam?.Enabled = true;
        fromCam?.Enabled = false;
    }

    protected override void OnStart() => Host.Scenes.Find<MapLoader>()?.EventFinishedLoadingScenes += MapLoaded;

    protected override void OnFrame()
    {
        if (!_startCutscene || !_init)
            return;
        // Cleared before playing, so that one request starts one flight.
        _startCutscene = false;
        Play();
    }

    private void MapLoaded()
    {
        (_flyPath, _camera) = (Get<FlyPath>(), Get<Camera>());
        _camera?.Enabled = false;
        _gameCamera = Camera.Main?.Get<GameCamera>();
        if (Host.Scenes.Find<GameHud>() is { } hud)
            _gameCanvases.AddRange(hud.GetAllBelow<Canvas>(inactive: true));
        _flyPath?.EventFinishedPath += EndCutscene;
        After(ReadyTime, GetReady);
    }

    private void GetReady()
    {
        _init = true;
        if (PlayOnStart)
            StartCutscene();
    }

    private void Play()
    {
        if (_flyPath == null)
            return;
        if (DisablePlayerInput)
            SetCanvases(false);
        // Adding a node changes the path, so it has to be generated again before Enable starts the
        // movement.
        if (EndInterpolateTransaction && NodeAtGameCamera(_flyPath, int.MaxValue) is { } last)
        {
            _flyPath.AddNodeLast(last);
            _flyPath.GeneratePath();
        }
        SwitchCameras(_gameCamera?.Get<Camera>(), _camera);
        if (StartInterpolateTransaction && NodeAtGameCamera(_flyPath, 0) is { } first)
        {
            _flyPath.AddNodeFirst(first);
            _flyPath.GeneratePath();
        }
        _flyPath.Enable();
    }

    /// <summary>
    /// Makes a node with the pose of the battle's camera. Speed and waiting time come from the node
    /// at the given index, or are 1 and 0 if there is none. Returns null when the battle's camera
    /// is gone, and the path then stays unchanged.
    /// </summary>
    private PathNode? NodeAtGameCamera(FlyPath path, int like)
    {
        if (!_gameCamera.Exists())
            return null;
        var (node, model) = (path.CreateNode(), path.GetNode(like));
        node.Object.SetPose(_gameCamera.Object.Position, _gameCamera.Object.Rotation);
        (node.SpeedMultiplier, node.WaitTime) = (model?.SpeedMultiplier ?? 1, model?.WaitTime ?? 0);
        return node;
    }

    private void SetCanvases(bool enabled)
    {
        foreach (var canvas in _gameCanvases)
        {
            // The canvases were collected when the map loaded, and some may have been destroyed
            // since.
            if (canvas.Exists())
                canvas.Enabled = enabled;
        }
    }
}
