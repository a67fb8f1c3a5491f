// How the game's files say that two colours become one. Arguments: 0 the lit colour, 1 the colour so far, 2 the texture,
// 3 the factor; 16 more turns light into dark, 32 more takes the alpha for all.
vec4 argument(float code, vec4 lit, vec4 current, vec4 texel, vec4 factor)
{
    int number = int(code + 0.5);
    int which = number & 15;
    vec4 value = which == 0 ? lit : which == 2 ? texel : which == 3 ? factor : current;
    if ((number & 16) != 0)
        value = 1.0 - value;
    return (number & 32) != 0 ? value.aaaa : value;
}

vec4 combine(float code, vec4 a, vec4 b, float litAlpha, float texelAlpha, float factorAlpha)
{
    switch (int(code + 0.5))
    {
        case 0: case 1: case 3: return b;
        case 2: return a;
        case 4: return a * b;
        case 5: return a * b * 2.0;
        case 6: return a * b * 4.0;
        case 7: return a + b;
        case 8: return a + b - 0.5;
        case 9: return (a + b - 0.5) * 2.0;
        case 10: return a - b;
        case 11: return a + b - a * b;
        case 12: return mix(b, a, litAlpha);
        case 13: case 16: return mix(b, a, texelAlpha);
        case 14: return mix(b, a, factorAlpha);
        case 15: return a + b * (1.0 - texelAlpha);
        case 18: return a + a.a * b;
        case 19: return a * b + a.a;
        case 20: return a + (1.0 - a.a) * b;
        case 21: return (1.0 - a) * b + a.a;
        case 24: return vec4(dot(a.rgb - 0.5, b.rgb - 0.5) * 4.0);
        default: return a * b;
    }
}
