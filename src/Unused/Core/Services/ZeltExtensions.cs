namespace Fernhallow;

/// <summary>Services that only the shelf asks for.</summary>
public static class ZeltExtensions
{
    extension(Zelt)
    {
        /// <summary>The camera of the story scene that is shown.</summary>
        public static CameraDrag? CameraDrag => Scenes.Find<CameraDrag>();

        public static ParticleController? ParticleController => Scenes.Find<ParticleController>();
    }
}
