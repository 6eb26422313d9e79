namespace Fernhallow;

/// <summary>Keeps an object two units to the left of the world's centre, and at the height of the camera's centre.</summary>
public sealed class SetOnCameraEdgePosition : Component
{
    private const float Left = -2;

    public void SetObjectOnEdge()
    {
        var middle = CameraRef.Instance.MainCamera.ToWorld(new Vector2(Screen.Width / 2, Screen.Height / 2));
        Owner.Transform.WorldPosition = new Vector2(Left, middle.Y);
    }

    /// <summary>Called at the end of the object's animation.</summary>
    public void OnFinishAnimation() => SetObjectOnEdge();

    protected override void OnEnabled() => SetObjectOnEdge();
}
