namespace Fernhallow;

/// <summary>Holds the story's camera, or lets it be dragged again.</summary>
public sealed class BlockCamera : Command
{
    [System.Text.Json.Serialization.JsonPropertyName("blockCamera")]
    public bool IsBlocked { get; set; }

    public override void OnEnter()
    {
        Zelt.CameraDrag?.SetDraggableDirection(IsBlocked ? CameraDrag.DragDirection.None : CameraDrag.DragDirection.All);
        Continue();
    }
}
