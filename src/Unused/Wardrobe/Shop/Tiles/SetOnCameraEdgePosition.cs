namespace Fernhallow;

/// <summary>Keeps something at the left of what the camera sees, on the height of its middle.</summary>
public sealed class SetOnCameraEdgePosition : Component
{
    private const float Left = -2;

    public void SetObjectOnEdge()
    {
        var middle = CameraRef.Instance.MainCamera.ToWorld(new Vector2(Screen.Width / 2, Screen.Height / 2));
        Owner.Transform.WorldPosition = new Vector2(Left, middle.Y);
    }

    /// <summary>Its clip has ended.</summary>
    public void OnFinishAnimation() => SetObjectOnEdge();

    protected override void OnEnabled() => SetObjectOnEdge();
}
