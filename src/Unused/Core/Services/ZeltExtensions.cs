namespace Fernhallow;

/// <summary>Adds services to <see cref="Zelt"/> that only this project needs.</summary>
public static class ZeltExtensions
{
    extension(Zelt)
    {
        /// <summary>The camera of the visible story scene.</summary>
        public static CameraDrag? CameraDrag => Scenes.Find<CameraDrag>();

        public static ParticleController? ParticleController => Scenes.Find<ParticleController>();
    }
}
